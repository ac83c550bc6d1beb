/*
 * Ties each question list to the endpoints of its bank and builds the loaders that open a list as
 * a question source. A page's query supplies the list's url and the filter; the maps turn the url
 * into a bank, and `filterOf` turns the query into request fields. Each loader returns a function,
 * so nothing is requested until that is called. Random and id loaders accept a snapshot and then
 * reopen the same questions without asking for a new selection.
 */
import { plateFields } from '@/interface/questions/currentPlate'
import {
  getQuestionIds,
  getQuestionPage,
  listGeneralBank,
  listSchoolBank,
  type AnswerSheetPath,
  type AnswerUploadPath,
  type QuestionIdsPath,
  type QuestionPagePath,
} from '@/interface/questions/practice'
import { currentSchool } from '@/utils/session'
import { pageSource } from './pageSource'
import { listPaths } from './practiceRoutes'
import { idSource, listSource, type SourceSnapshot } from './questionSource'

export type Query = Record<string, string>

/** The endpoints of a question bank. */
interface Bank {
  list: typeof listGeneralBank
  uploadTo: AnswerUploadPath
  /** Whether non-members see the server's message after an upload. */
  showsServerMessage: boolean
  sheet: AnswerSheetPath
}

export const generalBank: Bank = {
  list: listGeneralBank,
  uploadTo: '/questionInfoController/uploadQuestionRecord',
  showsServerMessage: true,
  sheet: '/questionInfoController/GetDoQuestionInfo',
}

export const schoolBank: Bank = {
  list: listSchoolBank,
  uploadTo: '/questionInfoController/school_uploadQuestionRecord',
  showsServerMessage: false,
  sheet: '/questionInfoController/school_GetDoQuestionInfo',
}

/** Maps each list endpoint to its bank. */
export const answeredLists = new Map<string | undefined, Bank>([
  [listPaths.answered, generalBank],
  [listPaths.schoolAnswered, schoolBank],
])
/**
 * The key type includes undefined so that a query's optional `url` can be looked up directly;
 * without one, no bank is found.
 */
export const idLists = new Map<string | undefined, Bank>([
  [listPaths.ordered, generalBank],
  [listPaths.unanswered, generalBank],
  [listPaths.collectedRandom, generalBank],
  [listPaths.mistakesRandom, generalBank],
  [listPaths.schoolOrdered, schoolBank],
  [listPaths.schoolUnanswered, schoolBank],
])

/**
 * The query's school wins over the session's, even when it is an empty string, because `??` passes
 * over only null and undefined.
 */
export const schoolOf = ({ schoolID }: Query) => schoolID ?? currentSchool()?.schoolID ?? ''

/**
 * These keys steer the page and are not sent to the server. The others, such as
 * `knowledgePointID`, pass through and replace plate fields of the same name.
 */
const isFilter = ([key]: [string, string]) => !['url', 'type', 'model'].includes(key)

/** The request filter: the current plate plus the filter keys of the page's query. */
export const filterOf = (query: Query) => ({
  ...plateFields(),
  ...Object.fromEntries(Object.entries(query).filter(isFilter)),
})

/** Ten questions at random. */
export const randomLoader =
  ({ list }: Bank, filter: Query = {}) =>
  async (snapshot?: SourceSnapshot) => {
    // Read when the loader runs, not when it is built, so the plate current at that moment counts.
    // Fields in `filter` still override it.
    const { sectionID, bigCategoryID } = plateFields()
    const questions =
      snapshot?.questions ??
      (await list({ RandomNum: 10, SectionID: sectionID, BigCategoryID: bigCategoryID, ...filter }))
    // An undefined reply is passed on as undefined, so no source is made; an empty array still
    // makes a source with a total of 0.
    return questions && listSource(questions)
  }

/**
 * `filter` may replace the default `sortType`, but `page` and `size` come after it and can't be
 * overridden. The size given to `pageSource` must equal the one requested, or indexes would point
 * into the wrong page.
 */
export const pagedLoader =
  (url: string, filter: Query, size = 10) =>
  () =>
    pageSource(size, (page, isQuiet) =>
      getQuestionPage(
        url as QuestionPagePath,
        { sortType: '1', ...filter, page: String(page), size: String(size) },
        isQuiet,
      ),
    )

export const idLoader =
  ({ list }: Bank, url: string, filter: Query) =>
  async (snapshot?: SourceSnapshot) => {
    // Only the ids are fetched up front; each question is requested by its id when it is first
    // loaded.
    const ids = snapshot?.ids ?? (await getQuestionIds(url as QuestionIdsPath, filter))
    return ids && idSource(ids, (ID, isQuiet) => list({ ID }, isQuiet))
  }
