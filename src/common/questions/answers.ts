import type { AnswerOption, QuestionRecord, UploadEntry } from '@/interface/questions/practice'
import { calculatePercentage } from '@/utils/format'
import type { PracticeSummary } from './lastPractice'

/** What a student chose for a question; how often a sound was played is kept apart. */
export interface Answer {
  question: QuestionRecord
  /** Letters, in the order of the options. */
  chosen: string[]
  /** Milliseconds from the first look to the answer. */
  time: number
}

/** By the question's place in the practice, from 0. */
export type Answers = Record<number, Answer>

export const isSingleChoice = ({ questionTypeID }: QuestionRecord) => Number(questionTypeID) === 1

const lettersOf = ({ questionBankAnswerList }: QuestionRecord, test: (option: AnswerOption) => boolean) =>
  questionBankAnswerList.filter(test).map(({ answerOptions }) => answerOptions)

const isRightOption = ({ isCorrect }: AnswerOption) => isCorrect === '1'

export const rightLetters = (question: QuestionRecord) => lettersOf(question, isRightOption)

export const chosenLetters = (question: QuestionRecord) =>
  lettersOf(question, ({ clickSelcet }) => Boolean(clickSelcet))

/** The choice after a tap on a letter: the only one, or one more or less. */
export const chooseLetter = (question: QuestionRecord, chosen: string[], letter: string) =>
  isSingleChoice(question)
    ? [letter]
    : lettersOf(question, ({ answerOptions }) => chosen.includes(answerOptions) !== (answerOptions === letter))

/** Only a wrong choice makes an answer wrong: a part of the right options counts as right. */
const isWrong = ({ question, chosen }: Answer) => chosen.some((letter) => !rightLetters(question).includes(letter))

export function summarise(answers: Answer[]): PracticeSummary {
  const topicTotal = answers.length
  const wrongQuestion = answers.filter(isWrong).length
  return { topicTotal, wrongQuestion, accuracy: calculatePercentage(topicTotal - wrongQuestion, topicTotal) }
}

/** The question as a finished practice is stored: right options "1", wrong choices "2". */
export const markedQuestion = ({ question, chosen, time }: Answer): QuestionRecord => ({
  ...question,
  questionTime: time,
  questionBankAnswerList: question.questionBankAnswerList.map((option) => {
    const clickSelcet = chosen.includes(option.answerOptions)
    return { ...option, clickSelcet, selected: isRightOption(option) ? '1' : clickSelcet ? '2' : '0' }
  }),
})

export const uploadEntry = ({ question, chosen }: Answer): UploadEntry => ({
  questionID: String(question.id),
  selectAnswer: chosen.join(','),
  correctAnswer: rightLetters(question).join(','),
})

export const timedUploadEntry = (answer: Answer): UploadEntry => ({
  questionTime: answer.time ? answer.time / 1000 : null,
  questionLongId: answer.question.questionID,
  ...uploadEntry(answer),
})

const looks = { 0: 'plain', 1: 'right', 2: 'wrong' } as const

/** How an option shows: while answering by what is `chosen`, afterwards by its marks. */
export function optionMark(question: QuestionRecord, option: AnswerOption, chosen?: string[]) {
  if (chosen) return { look: chosen.includes(option.answerOptions) ? ('chosen' as const) : ('plain' as const) }
  const isSigned = option.clickSelcet || (isSingleChoice(question) && isRightOption(option))
  const sign = isRightOption(option) ? ('tick' as const) : ('cross' as const)
  return { look: looks[option.selected ?? '0'], sign: isSigned ? sign : undefined }
}

/** The answer sheet of a finished practice asks more than the score: every right option must have been chosen. */
export const isFullyRight = (question: QuestionRecord) =>
  question.questionBankAnswerList.filter(isRightOption).every(({ clickSelcet }) => clickSelcet)

/** Trying another answer while looking back: a single choice takes over the mark, any other option turns its own. */
export function tryOption(question: QuestionRecord, letter: string): QuestionRecord {
  const isSingle = isSingleChoice(question)
  const questionBankAnswerList = question.questionBankAnswerList.map((option): AnswerOption => {
    const isTapped = option.answerOptions === letter
    if (isSingle) return { ...option, selected: isTapped ? '1' : '0' }
    if (!isTapped) return option
    const clickSelcet = (option.selected ?? '0') === '0'
    return { ...option, clickSelcet, selected: clickSelcet ? '1' : '0' }
  })
  return { ...question, questionBankAnswerList }
}
