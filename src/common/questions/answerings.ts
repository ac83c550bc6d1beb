import type { AnswerUpload, AnswerUploadPath, UploadEntry } from '@/interface/questions/practice'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { goBack, openPage, relaunch } from '@/shell/pageStack'
import { isMember } from '@/utils/session'
import { lists, pages } from './addresses'
import { timedUploadEntry, uploadEntry, type Answer } from './answers'
import { answeredLists, byId, drawn, filterOf, general, idLists, inPages, school, schoolOf, type Query } from './banks'
import type { PracticeSummary } from './lastPractice'
import type { QuestionSource, SourceSeed } from './source'

export interface Answering {
  open: (seed?: SourceSeed) => Promise<QuestionSource | undefined>
  /** How many of the questions this student may see. */
  limit?: () => number
  /** A paper is handed in whole, a list may be ended at any question, a whole list once all are answered. */
  ending: 'paper' | 'list' | 'wholeList'
  uploadTo: AnswerUploadPath
  body: (answers: Answer[], summary: PracticeSummary) => AnswerUpload
  isAnnounced: boolean
  /** A question with a beat begins with a bar of ticks. */
  countsIn?: boolean
  /** From so many answers on, each further one brings the advice to hand them in. */
  advisesAfter?: number
  /** The page that shows the answers afterwards. */
  reviewedAt: RoutePath
  goOn?: () => unknown
  leave: () => unknown
}

const once = (recordModel: UploadEntry[]) => ({ recordModel })
const twice = (recordModel: UploadEntry[]) => ({ recordModel, recordModel_2: recordModel })

const toStudy = () => relaunch('pages/study/study')

/** The study tab lies below, so that there is a way back. */
async function toSchoolBank() {
  await toStudy()
  await openPage('page_question/pages/collatedBank/collatedBank')
}

/** What the book of mistakes opens to those who are no members. */
export const mistakesLimit = () => (isMember() ? Infinity : 20)

export const mistakesFilter = (query: Query) => ({ isError: '1', ...filterOf(query) })

const paper = {
  ending: 'paper',
  body: (answers: Answer[]) => twice(answers.map(uploadEntry)),
  reviewedAt: pages.host,
  /** Further questions come from the general bank, whatever the paper was. */
  goOn: () => openPage(pages.host),
  leave: toStudy,
} as const

const list = {
  ending: 'list',
  body: (answers: Answer[]) => once(answers.map(uploadEntry)),
  reviewedAt: pages.host,
  leave: toStudy,
} as const

/** Each question comes by its id, and its answer is timed; in test mode the entries go out twice. */
const idList = ({ model }: Query) =>
  ({
    ending: 'list',
    body: (answers: Answer[]) => (model === 'test' ? twice : once)(answers.map(timedUploadEntry)),
    countsIn: true,
    advisesAfter: 100,
    reviewedAt: pages.byId,
    leave: toStudy,
  }) as const

function training(query: Query): Answering {
  const requestUrl = `/questionInfoController/${query.difficulty ? 'GetNoTrainInfo' : 'GetQuestionsByDifficulty'}`
  const filter = { knowledgePointID: '1', ...filterOf(query), requestUrl }
  const { bigCategoryID, sectionID, knowledgePointID } = filter
  return {
    ...general,
    open: async (seed) => {
      const source = await byId(general, requestUrl, filter)(seed)
      if (source?.total === 0) showToast('没有获取到题目')
      return source
    },
    ending: 'wholeList',
    body: (answers, { topicTotal, wrongQuestion }) => ({
      ...once(answers.map(uploadEntry)),
      type: '1',
      correctDouble: ((topicTotal - wrongQuestion) / topicTotal).toFixed(4),
      bigCategoryID,
      sectionID,
      knowledgePointID,
    }),
    advisesAfter: 100,
    reviewedAt: pages.training,
    leave: toStudy,
  }
}

/** What each page answers, by its address; nothing for a list that the app doesn't know. */
const answerings: Partial<Record<RoutePath, (query: Query) => Answering | undefined>> = {
  [pages.host]: (query) => {
    if (!query.url) return { ...general, ...paper, open: drawn(general, { QuestionTypeID: '1' }) }
    const bank = answeredLists[query.url]
    return bank && { ...bank, ...list, open: inPages(query.url, filterOf(query)) }
  },
  [pages.byId]: (query) => {
    const bank = idLists[query.url ?? '']
    return bank && { ...bank, ...idList(query), open: byId(bank, query.url!, filterOf(query)) }
  },
  [pages.schoolById]: (query) => {
    if (idLists[query.url ?? ''] !== school) return undefined
    const filter = { ...filterOf(query), schoolID: schoolOf(query) }
    return { ...school, ...idList(query), open: byId(school, query.url!, filter), leave: toSchoolBank }
  },
  [pages.schoolPaper]: (query) => ({
    ...school,
    ...paper,
    open: drawn(school, { SchoolID: schoolOf(query), SchoolRelease: '1' }),
    leave: toSchoolBank,
  }),
  [pages.collection]: (query) => ({ ...general, ...list, open: inPages(lists.collected, filterOf(query), 20) }),
  [pages.mistakes]: (query) => ({
    ...general,
    ...list,
    open: inPages(lists.answered, mistakesFilter(query)),
    limit: mistakesLimit,
    leave: () => goBack(),
  }),
  [pages.training]: training,
}

export const answeringAt = (route: RoutePath, query: Query) => answerings[route]?.(query)
