import type { BankQuestion } from './bank'
import type { Reply } from './legacy'

interface Answer {
  /** The chosen letters, such as "AC". */
  chosen: string
  right: boolean
  at: number
}

interface Mistake {
  chosen: string
  at: number
  /** Right answers in a row since the wrong one. */
  rightSince: number
}

export interface Star {
  level: 1 | 2
  at: number
}

/** What a student has done with the questions. Every map holds the latest entry last. */
export interface StudyBook {
  answers: Map<number, Answer>
  mistakes: Map<number, Mistake>
  stars: Map<number, Star>
  /** After so many right answers in a row a question leaves the wrong-question book; 0 keeps it. */
  removeAfter: number
  /** The assigned difficulty of each knowledge point. */
  levels: Map<string, number>
  /** Sight-singing exercises and whether they were sung well. */
  sung: Map<number, boolean>
  /** What was said to each upload, by its key. */
  uploads: Map<string, Reply>
}

export const emptyBook = (): StudyBook => ({
  answers: new Map(),
  mistakes: new Map(),
  stars: new Map(),
  removeAfter: 0,
  levels: new Map(),
  sung: new Map(),
  uploads: new Map(),
})

/** Wrong is a choice that holds a wrong option; a part of the right ones counts as right, as on the score card. */
const isRight = ({ answer }: BankQuestion, chosen: string) => [...chosen].every((letter) => answer.includes(letter))

const putLast = <T>(map: Map<number, T>, id: number, value: T) => {
  map.delete(id)
  map.set(id, value)
}

/** Keeps an answer; a question that was only listened to has none. */
export function keepAnswer(book: StudyBook, question: BankQuestion, letters: string, at = Date.now()) {
  const chosen = letters.replace(/[^A-Z]/g, '')
  if (!chosen) return false
  const right = isRight(question, chosen)
  putLast(book.answers, question.id, { chosen, right, at })

  const mistake = book.mistakes.get(question.id)
  if (!right) putLast(book.mistakes, question.id, { chosen, at, rightSince: 0 })
  else if (mistake) mistake.rightSince += 1
  if (mistake && book.removeAfter && mistake.rightSince >= book.removeAfter) book.mistakes.delete(question.id)
  return true
}

export function star(book: StudyBook, question: BankQuestion, level: number, at = Date.now()) {
  const known = book.stars.get(question.id)
  if (level !== 1 && level !== 2) book.stars.delete(question.id)
  else if (known) known.level = level
  else book.stars.set(question.id, { level, at })
}

export const isToday = (at: number) => new Date(at).toDateString() === new Date().toDateString()

/** A training with at least four right answers out of five raises a point's difficulty, less than half lowers it. */
export function keepResult(book: StudyBook, pointID: string, shareOfRight: number) {
  const step = shareOfRight >= 0.8 ? 1 : shareOfRight < 0.5 ? -1 : 0
  book.levels.set(pointID, Math.min(5, Math.max(1, (book.levels.get(pointID) ?? 1) + step)))
}
