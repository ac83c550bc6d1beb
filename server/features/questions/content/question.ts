import type { Score, Sound } from '../../../media/notation/score'

/** A choice question as a teacher writes it. */
export interface Question {
  stem: string
  /** Texts, or music to be drawn. */
  options: (string | Score)[]
  /** The letters of the right options, such as "B" or "ACD". */
  answer: string
  level: 1 | 2 | 3 | 4 | 5
  why: string
  score?: Score
  sound?: Sound
}

/** Questions by knowledge point. */
export type Chapters = Record<string, Question[]>
