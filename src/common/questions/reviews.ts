/*
 * Chooses what a review page shows: a list from the server, or the last practice if the query
 * names no list. `reviewAt` picks an entry by route, and the entry returns functions that fetch
 * only when called. Opening a server list also saves its first page as the last practice, so a
 * later review without a list shows those questions.
 */
import { getAnswerSheet, type AnswerSheetPath } from '@/interface/questions/practice'
import type { RoutePath } from '@/routes'
import { openPage } from '@/shell/pageStack'
import { lists, pages } from './addresses'
import { mistakesFilter, mistakesLimit } from './answerings'
import { isFullyRight } from './answers'
import { answeredLists, filterOf, inPages, schoolOf, type Query } from './banks'
import { lastPractice, saveLastQuestions } from './lastPractice'
import { listSource, placeOf, type QuestionSource } from './source'

export interface Review {
  open: () => Promise<QuestionSource | undefined>
  limit?: () => number
  /** Which questions were answered right, for the colours of the answer sheet. */
  sheet?: () => Promise<boolean[] | undefined>
  answerAgain?: () => unknown
  isLastPractice?: true
}

/** The first page that is looked back at takes the place of the last practice. */
const listed =
  (...list: Parameters<typeof inPages>) =>
  async () => {
    const source = await inPages(...list)()
    if (source?.first) saveLastQuestions(source.first)
    return source
  }

/**
 * Brings the server's different notations to a boolean: null, '', 0, '0' and 'false' count as
 * unset, while 1, '1' and 'true' count as set.
 */
const isSet = (value: unknown) => !['', '0', 'false'].includes(String(value ?? ''))

/**
 * Marks keep the order of the server's reply, and an undefined reply leaves the sheet undefined.
 */
const sheetOf = (path: AnswerSheetPath, filter: Query) => async () =>
  (await getAnswerSheet(path, filter))?.map(({ isCorrect }) => isSet(isCorrect))

const reviews: Partial<Record<RoutePath, (query: Query) => Review | undefined>> = {
  [pages.host]: (query) => {
    // `reviewAt` gets here only with a `url`. One that belongs to no answered list gives
    // undefined, without falling back to the last practice.
    const bank = answeredLists[query.url!]
    return (
      bank && {
        open: listed(query.url!, filterOf(query)),
        sheet: sheetOf(bank.sheet, { ...filterOf(query), schoolID: schoolOf(query) }),
      }
    )
  },
  [pages.collection]: (query) => ({
    open: async () => {
      const source = await listed(lists.collected, filterOf(query), 20)()
      const { topicId, topicIndex } = query
      // `placeOf` may load several questions while it searches around the old index, and returns
      // that index if the question isn't found nearby.
      return source && topicId ? { ...source, startAt: await placeOf(topicId, Number(topicIndex), source) } : source
    },
  }),
  [pages.mistakes]: (query) => ({
    open: listed(lists.answered, mistakesFilter(query)),
    limit: mistakesLimit,
    sheet: sheetOf('/questionInfoController/GetErrorQuestionInfo', filterOf(query)),
    // Keeps the query's filters but clears `type`, whose value "1" asks for a review instead of a
    // practice.
    answerAgain: () => openPage(pages.mistakes, { ...query, type: undefined }),
  }),
}

function lastReview(): Review {
  // Read once, so that questions and marks come from the same array and their indexes match.
  const { questions } = lastPractice()
  return {
    open: async () => listSource(questions),
    sheet: async () => questions.map(isFullyRight),
    isLastPractice: true,
  }
}

/** Without a list the last practice is looked back at. */
export const reviewAt = (route: RoutePath, query: Query) =>
  query.url && reviews[route] ? reviews[route](query) : lastReview()
