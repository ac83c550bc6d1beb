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

const secondsOf = (text: string) => text.split(':').reduce((sum, part) => sum * 60 + Number(part), 0)

export const saveLastQuestions = (questions: QuestionRecord[]) => setStorage('topicRecord', questions)

export function saveLastPractice({ summary, questions, seconds }: FinishedPractice) {
  setStorage('reviewTopic', summary)
  setStorage('resultTopicTime', clockText(seconds))
  saveLastQuestions(questions)
}

/** For the review of a practice after which others were finished. The stored one may have got stars since. */
export function makeLastPractice(practice: FinishedPractice) {
  const recordOf = ({ summary, seconds, questions }: FinishedPractice) =>
    JSON.stringify([summary, seconds, questions.map(({ id }) => id)])
  if (recordOf(practice) !== recordOf(lastPractice())) saveLastPractice(practice)
}

/** The last practice finished on this device, in any mode. */
export const lastPractice = (): FinishedPractice => ({
  summary: getStorage('reviewTopic') ?? { topicTotal: 0, wrongQuestion: 0, accuracy: '0.00%' },
  questions: getStorage('topicRecord') ?? [],
  seconds: secondsOf(getStorage('resultTopicTime') ?? '0'),
})

/** Updates a question's collection level in the stored last practice. */
export const saveStar = (id: QuestionRecord['id'], collectionLevel: number) =>
  saveLastQuestions(lastPractice().questions.map((one) => (one.id === id ? { ...one, collectionLevel } : one)))
