export interface QuizQuestion {
  question: string
  answer: string
  /** Wrong options; the quiz takes three of them. */
  others: string[]
  explanation: string
}
