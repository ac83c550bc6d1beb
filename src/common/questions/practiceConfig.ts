import type { AnswerUploadPath } from '@/interface/questions/practice'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { goBack, openPage, relaunch } from '@/shell/pageStack'
import { isMember } from '@/utils/session'
import type { AnswerUpload, UploadEntry } from '@contract/questions/practice'
import { timedUploadEntry, uploadEntry, type Answer } from './answerGrading'
import type { PracticeSummary } from './lastPractice'
import { listPaths, practiceRoutes } from './practiceRoutes'
import {
  answeredLists,
  idLoader,
  randomLoader,
  filterOf,
  generalBank,
  idLists,
  pagedLoader,
  schoolBank,
  schoolOf,
  type Query,
} from './questionBanks'
import type { QuestionSource, SourceSnapshot } from './questionSource'

export interface PracticeConfig {
  open: (snapshot?: SourceSnapshot) => Promise<QuestionSource | undefined>
  /** The maximum number of questions this student may open. */
  limit?: () => number
  /** `paper` and `wholeList` need every question answered; a `list` can be submitted after any answer. */
  submitRule: 'paper' | 'list' | 'wholeList'
  uploadTo: AnswerUploadPath
  body: (answers: Answer[], summary: PracticeSummary) => AnswerUpload
  showsServerMessage: boolean
  /** Plays one bar of metronome ticks before a question that has a beat. */
  countsIn?: boolean
  /** Beyond this many answers, each further answer prompts the student to submit. */
  promptSubmitAfter?: number
  /** For a list without questions. */
  emptyText?: string
  /** The page that reviews the answers afterwards. */
  reviewRoute: RoutePath
  continuePractice?: () => unknown
  leave: () => unknown
}

const singleBody = (recordModel: UploadEntry[]) => ({ recordModel })
const duplicatedBody = (recordModel: UploadEntry[]) => ({ recordModel, recordModel_2: recordModel })

const toStudy = () => relaunch('pages/study/study')

/** Relaunches the study tab first, so that going back returns to it. */
async function toSchoolBank() {
  await toStudy()
  await openPage('page_question/pages/collatedBank/collatedBank')
}

/** Non-members can open only their first 20 mistakes. */
export const mistakesLimit = () => (isMember() ? Infinity : 20)

export const mistakesFilter = (query: Query) => ({ isError: '1', ...filterOf(query) })

const paper = {
  submitRule: 'paper',
  body: (answers: Answer[]) => duplicatedBody(answers.map(uploadEntry)),
  reviewRoute: practiceRoutes.host,
  /** Continuing always uses the general bank, even after a school paper. */
  continuePractice: () => openPage(practiceRoutes.host),
  leave: toStudy,
} as const

const list = {
  submitRule: 'list',
  body: (answers: Answer[]) => singleBody(answers.map(uploadEntry)),
  reviewRoute: practiceRoutes.host,
  leave: toStudy,
} as const

/** Questions are fetched by id and answers are timed; test mode also sends the entries as `recordModel_2`. */
const idList = ({ model }: Query) =>
  ({
    submitRule: 'list',
    body: (answers: Answer[]) => (model === 'test' ? duplicatedBody : singleBody)(answers.map(timedUploadEntry)),
    countsIn: true,
    promptSubmitAfter: 100,
    reviewRoute: practiceRoutes.byId,
    leave: toStudy,
  }) as const

function training(query: Query): PracticeConfig {
  const requestUrl = `/questionInfoController/${query.difficulty ? 'GetNoTrainInfo' : 'GetQuestionsByDifficulty'}`
  const filter = { knowledgePointID: '1', ...filterOf(query), requestUrl }
  const { bigCategoryID, sectionID, knowledgePointID } = filter
  return {
    ...generalBank,
    open: async (snapshot) => {
      const source = await idLoader(generalBank, requestUrl, filter)(snapshot)
      if (source?.total === 0) showToast('没有获取到题目')
      return source
    },
    submitRule: 'wholeList',
    body: (answers, { topicTotal, wrongQuestion }) => ({
      ...singleBody(answers.map(uploadEntry)),
      type: '1',
      correctDouble: ((topicTotal - wrongQuestion) / topicTotal).toFixed(4),
      bigCategoryID,
      sectionID,
      knowledgePointID,
    }),
    promptSubmitAfter: 100,
    ...(query.difficulty && { emptyText: '这个难度已经没有未做的题目，换个难度继续练习吧' }),
    reviewRoute: practiceRoutes.training,
    leave: toStudy,
  }
}

/** The practice of each route; undefined when the query names an unknown endpoint. */
const practiceConfigs: Partial<Record<RoutePath, (query: Query) => PracticeConfig | undefined>> = {
  [practiceRoutes.host]: (query) => {
    if (!query.url) return { ...generalBank, ...paper, open: randomLoader(generalBank, { QuestionTypeID: '1' }) }
    const bank = answeredLists.get(query.url)
    return bank && { ...bank, ...list, open: pagedLoader(query.url, filterOf(query)) }
  },
  [practiceRoutes.byId]: (query) => {
    const bank = idLists.get(query.url)
    return bank && { ...bank, ...idList(query), open: idLoader(bank, query.url!, filterOf(query)) }
  },
  [practiceRoutes.schoolById]: (query) => {
    if (idLists.get(query.url) !== schoolBank) return undefined
    const filter = { ...filterOf(query), schoolID: schoolOf(query) }
    return { ...schoolBank, ...idList(query), open: idLoader(schoolBank, query.url!, filter), leave: toSchoolBank }
  },
  [practiceRoutes.schoolPaper]: (query) => ({
    ...schoolBank,
    ...paper,
    open: randomLoader(schoolBank, { SchoolID: schoolOf(query), SchoolRelease: '1' }),
    leave: toSchoolBank,
  }),
  [practiceRoutes.collection]: (query) => ({
    ...generalBank,
    ...list,
    open: pagedLoader(listPaths.collected, filterOf(query), 20),
  }),
  [practiceRoutes.mistakes]: (query) => ({
    ...generalBank,
    ...list,
    open: pagedLoader(listPaths.answered, mistakesFilter(query)),
    limit: mistakesLimit,
    leave: () => goBack(),
  }),
  [practiceRoutes.training]: training,
}

export const getPracticeConfig = (route: RoutePath, query: Query) => practiceConfigs[route]?.(query)
