import { getStorage, setStorage } from '@/shell/storage'
import { clockParts, twoDigits } from '@/utils/timeUtils'
import type { QuestionRecord } from '@contract/questions/records'

export interface PracticeSummary {
  topicTotal: number
  wrongQuestion: number
  /** "70.00%", or "-" when nothing was answered. */
  accuracy: string
}

export interface FinishedPractice {
  summary: PracticeSummary
  /** The answered questions with their marks. */
  questions: QuestionRecord[]
  seconds: number
}

/** "01:02:05" */
export const clockText = (seconds: number) => clockParts(seconds).map(twoDigits).join(':')

export const saveLastQuestions = (questions: QuestionRecord[]) => setStorage('topicRecord', questions)

export function saveLastPractice({ summary, questions, seconds }: FinishedPractice) {
  setStorage('reviewTopic', summary)
  setStorage('resultTopicTime', clockText(seconds))
  saveLastQuestions(questions)
}

/** Of the last practice finished on this device, in any mode. */
export const lastQuestions = () => getStorage<QuestionRecord[]>('topicRecord') ?? []
