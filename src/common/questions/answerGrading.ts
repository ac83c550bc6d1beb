import { calculatePercentage } from '@/utils/format'
import type { UploadEntry } from '@contract/questions/practice'
import type { AnswerOption, QuestionRecord } from '@contract/questions/records'
import type { PracticeSummary } from './lastPractice'

export interface Answer {
  question: QuestionRecord
  /** Letters, in the order of the options. */
  chosen: string[]
  /** Milliseconds from showing the question to answering it. */
  time: number
}

/** Keyed by question index. */
export type Answers = Record<number, Answer>

export const isSingleChoice = ({ questionTypeID }: QuestionRecord) => Number(questionTypeID) === 1

const lettersOf = ({ questionBankAnswerList }: QuestionRecord, test: (option: AnswerOption) => boolean) =>
  questionBankAnswerList.filter(test).map(({ answerOptions }) => answerOptions)

const isRightOption = ({ isCorrect }: AnswerOption) => isCorrect === '1'

export const rightLetters = (question: QuestionRecord) => lettersOf(question, isRightOption)

export const chosenLetters = (question: QuestionRecord) =>
  lettersOf(question, ({ clickSelcet }) => Boolean(clickSelcet))

/** The selection after tapping a letter: single choice replaces it, multiple choice toggles the letter. */
export const chooseLetter = (question: QuestionRecord, chosen: string[], letter: string) =>
  isSingleChoice(question)
    ? [letter]
    : lettersOf(question, ({ answerOptions }) => chosen.includes(answerOptions) !== (answerOptions === letter))

/** Only a wrong option makes an answer wrong: choosing some of the correct options counts as correct. */
const isWrong = ({ question, chosen }: Answer) => chosen.some((letter) => !rightLetters(question).includes(letter))

export function summarise(answers: Answer[]): PracticeSummary {
  const topicTotal = answers.length
  const wrongQuestion = answers.filter(isWrong).length
  return { topicTotal, wrongQuestion, accuracy: calculatePercentage(topicTotal - wrongQuestion, topicTotal) }
}

/** The stored form of an answered question: correct options are marked "1", wrongly chosen ones "2". */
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

/** An option's appearance: from `chosen` while answering, from its stored marks in a review. */
export function optionMark(question: QuestionRecord, option: AnswerOption, chosen?: string[]) {
  if (chosen) return { look: chosen.includes(option.answerOptions) ? ('chosen' as const) : ('plain' as const) }
  const hasIcon = option.clickSelcet || (isSingleChoice(question) && isRightOption(option))
  const icon = isRightOption(option) ? ('tick' as const) : ('cross' as const)
  return { look: looks[option.selected ?? '0'], icon: hasIcon ? icon : undefined }
}

/** The review's answer sheet is stricter than the score: every correct option must have been chosen. */
export const isFullyRight = (question: QuestionRecord) =>
  question.questionBankAnswerList.filter(isRightOption).every(({ clickSelcet }) => clickSelcet)

/** Tries another answer in a review: single choice moves the mark, multiple choice toggles the tapped option. */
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
