import { getAnswerSheet, type AnswerSheetPath } from '@/interface/questions/practice'
import type { RoutePath } from '@/routes'
import { openPage } from '@/shell/pageStack'
import type { QuestionRecord } from '@contract/questions/records'
import { isFullyRight } from './answerGrading'
import { lastQuestions, saveLastQuestions } from './lastPractice'
import { mistakesFilter, mistakesLimit } from './practiceConfig'
import { listPaths, practiceRoutes } from './practiceRoutes'
import { answeredLists, filterOf, pagedLoader, schoolOf, type Query } from './questionBanks'
import { listSource, findQuestionIndex, type QuestionSource } from './questionSource'

export interface ReviewConfig {
  open: () => Promise<QuestionSource | undefined>
  limit?: () => number
  /** Loads which questions were answered correctly, to colour the answer sheet. */
  sheet?: (source: QuestionSource) => Promise<(boolean | undefined)[] | undefined>
  answerAgain?: () => unknown
  isLastPractice?: true
  /** In place of the chosen letters. */
  chosenText?: (question: QuestionRecord) => string
  hidesFeedback?: true
}

/** Also stores the first page as the last practice's questions. */
const reviewLoader =
  (...list: Parameters<typeof pagedLoader>) =>
  async () => {
    const source = await pagedLoader(...list)()
    if (source?.fetched) saveLastQuestions(source.fetched().filter((question) => question !== undefined))
    return source
  }

const isSet = (value: unknown) => !['', '0', 'false'].includes(String(value ?? ''))

/**
 * The server's list may have changed since the questions were fetched: they find their marks by id, and a question that
 * has left the wrong-question book was answered rightly. The other marks belong to what is not fetched yet.
 */
const sheetOf =
  (path: AnswerSheetPath, filter: Query) =>
  async ({ total, fetched }: QuestionSource) => {
    const marks = await getAnswerSheet(path, filter)
    if (!marks) return undefined
    const left = new Map(marks.map(({ id, isCorrect }) => [id, isSet(isCorrect)]))
    const known = (fetched?.() ?? []).map((question) => {
      const isRight = question && (left.get(question.id) ?? true)
      if (question) left.delete(question.id)
      return isRight
    })
    const others = left.values()
    return Array.from({ length: total }, (_, index) => known[index] ?? others.next().value)
  }

/** The server's sheet lists all mistakes, so today's are coloured from the questions fetched so far. */
const mistakesSheet = ({ todayError, knowledgePointID }: Query): ReviewConfig['sheet'] =>
  todayError === '1'
    ? async ({ fetched }) => fetched?.().map((question) => question && isSet(question.isCorrect))
    : sheetOf('/questionInfoController/GetErrorQuestionInfo', filterOf(knowledgePointID ? { knowledgePointID } : {}))

const reviews: Partial<Record<RoutePath, (query: Query) => ReviewConfig | undefined>> = {
  [practiceRoutes.host]: (query) => {
    const bank = answeredLists.get(query.url)
    return (
      bank && {
        open: reviewLoader(query.url!, filterOf(query)),
        sheet: sheetOf(bank.sheet, { ...filterOf(query), schoolID: schoolOf(query) }),
      }
    )
  },
  [practiceRoutes.collection]: (query) => ({
    open: async () => {
      const source = await reviewLoader(listPaths.collected, filterOf(query), 20)()
      const { topicId, topicIndex } = query
      if (source && topicId) source.startAt = await findQuestionIndex(topicId, Number(topicIndex), source)
      return source
    },
  }),
  [practiceRoutes.mistakes]: (query) => ({
    open: reviewLoader(listPaths.answered, mistakesFilter(query)),
    limit: mistakesLimit,
    sheet: mistakesSheet(query),
    answerAgain: () => openPage(practiceRoutes.mistakes, { ...query, type: undefined }),
  }),
}

function lastReview(): ReviewConfig {
  const questions = lastQuestions()
  return {
    open: async () => listSource(questions),
    sheet: async () => questions.map(isFullyRight),
    isLastPractice: true,
  }
}

/** Reviews the last practice when the query names no list. */
export const getReviewConfig = (route: RoutePath, query: Query) =>
  query.url && reviews[route] ? reviews[route](query) : lastReview()
