import { plateFields } from './currentPlate'
import { $cheeseApi, dataOf } from './untyped'

/** A knowledge point, named by its hierarchy path, such as "调式音阶和模唱-调式音阶-大调式". */
export interface KnowledgePointEntry {
  KnowledgePointID: number | string
  KnowledgePointName?: string
  SerialNumber?: number | string
  totalQuestions?: number | string
  totalRecords?: number | string
  path: string
  part4?: string
  part5?: string
}

export const getKnowledgePoints = (name: string, sectionID: string) =>
  dataOf(
    $cheeseApi<KnowledgePointEntry[]>({
      url: '/questionInfoController/GetKnowledgePointNameID',
      data: { name, sectionID },
    }),
  )

interface TrainingPoint {
  knowledge_point_name: string
  KnowledgePointID: number | string
  totalQuestions: number
  totalRecords: number
  path: string
}

export const getTrainInfo = () =>
  dataOf($cheeseApi<TrainingPoint[]>({ url: '/questionInfoController/GetTrainInfo', data: plateFields() }))

/** The difficulty of this student's mixed practice for a knowledge point. */
export const getDifficultyLevel = (knowledgePointID: number | string) =>
  dataOf(
    $cheeseApi<{ DifficultyLevel: number | string }>({
      url: '/questionInfoController/GetQuestionsDifficultyLevel',
      data: { ...plateFields(), knowledgePointID, requestUrl: '/questionInfoController/GetQuestionsByDifficulty' },
    }),
  )
