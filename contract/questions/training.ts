import { data, endpoint } from '../endpoint'
import { integer, optional, optionalText } from '../fields'
import { plate, pointFilter } from './filters'

interface TrainingPoint {
  knowledge_point_name: string
  KnowledgePointID: string
  totalQuestions: number
  totalRecords: number
  path: string
}

export interface KnowledgePointEntry {
  KnowledgePointID: number | string
  /** Its hierarchy path, such as "调式音阶和模唱-调式音阶-大调式". */
  KnowledgePointName: string
  SerialNumber: number | string
  totalQuestions: number | string
  totalRecords: number | string
  path: string
  part4?: string
  part5?: string
}

const trainingFilter = { ...pointFilter, requestUrl: optionalText(128) }

export const training = {
  'POST /questionInfoController/GetTrainInfo': endpoint(plate, data<TrainingPoint[]>()),
  /** The points below a name, such as "调式音阶和模唱-模唱" or "历年真题". */
  'POST /questionInfoController/GetKnowledgePointNameID': endpoint(
    { name: optionalText(128), sectionID: optionalText(16) },
    data<KnowledgePointEntry[]>(),
  ),
  'POST /questionInfoController/GetQuestionsDifficultyLevel': endpoint(
    trainingFilter,
    data<{ DifficultyLevel: number }>(),
  ),
  /** The point's questions of one difficulty that the student has not answered yet. */
  'POST /questionInfoController/GetNoTrainInfo': endpoint(
    { ...trainingFilter, difficulty: optional(integer(1, 5)) },
    data<number[]>(),
  ),
  /** A mixed set around the assigned difficulty, new questions first. */
  'POST /questionInfoController/GetQuestionsByDifficulty': endpoint(trainingFilter, data<number[]>()),
}

interface GeneratedQuestion {
  question: string
  options: Record<string, string>
  /** The right option's text. */
  correct_answer: string
  explanation: string
}

export const aiQuiz = {
  'GET /Getquestion': endpoint(
    { mainCategory: optionalText(), subCategory: optionalText() },
    data<GeneratedQuestion>(),
  ),
}
