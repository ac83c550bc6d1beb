export interface QuizQuestion {
  question: string
  answer: string
  /** Wrong options; the quiz takes three of them. */
  others: string[]
  explanation: string
}

export const pick = <T>(list: readonly T[]) => list[Math.floor(Math.random() * list.length)]!
