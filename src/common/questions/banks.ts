/*
 * Ties each list of questions to the endpoints of its bank and builds the functions that open it.
 * The query of an address becomes a filter on top of the current plate, and the list's path
 * selects the bank. drawn, inPages and byId take these and return a function, so nothing is
 * requested until that function is called. drawn and byId also accept a seed, whose questions or
 * ids replace the first request.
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
import { lists } from './addresses'
import { idSource, listSource, pageSource, type SourceSeed } from './source'

export type Query = Record<string, string>

/** A bank of questions and where its answers go. */
interface Bank {
  list: typeof listGeneralBank
  uploadTo: AnswerUploadPath
  /** Those who are no members read what the server says to their answers. */
  isAnnounced: boolean
  sheet: AnswerSheetPath
}

export const general: Bank = {
  list: listGeneralBank,
  uploadTo: '/questionInfoController/uploadQuestionRecord',
  isAnnounced: true,
  sheet: '/questionInfoController/GetDoQuestionInfo',
}

export const school: Bank = {
  list: listSchoolBank,
  uploadTo: '/questionInfoController/school_uploadQuestionRecord',
  isAnnounced: false,
  sheet: '/questionInfoController/school_GetDoQuestionInfo',
}

/** The bank of each list of answered questions, and of each list of ids. */
export const answeredLists: Partial<Record<string, Bank>> = {
  [lists.answered]: general,
  [lists.schoolAnswered]: school,
}
export const idLists: Partial<Record<string, Bank>> = {
  [lists.ordered]: general,
  [lists.unanswered]: general,
  [lists.collectedRandom]: general,
  [lists.mistakesRandom]: general,
  [lists.schoolOrdered]: school,
  [lists.schoolUnanswered]: school,
}

/**
 * An empty schoolID in the address is kept, because only a missing one falls back to the current
 * school.
 */
export const schoolOf = ({ schoolID }: Query) => schoolID ?? currentSchool()?.schoolID ?? ''

/**
 * These keys are held back from the filter; any other key is passed on and replaces a plate field
 * of the same name.
 */
const isFilter = ([key]: [string, string]) => !['url', 'type', 'model'].includes(key)

/** The plate and whatever else an address says about its list. */
export const filterOf = (query: Query) => ({
  ...plateFields(),
  ...Object.fromEntries(Object.entries(query).filter(isFilter)),
})

/** Ten questions at random. */
export const drawn =
  ({ list }: Bank, filter: Query = {}) =>
  async (seed?: SourceSeed) => {
    const { sectionID, bigCategoryID } = plateFields()
    // The filter is spread last, so it can replace the 10 or the plate's ids.
    const questions =
      seed?.questions ?? (await list({ RandomNum: 10, SectionID: sectionID, BigCategoryID: bigCategoryID, ...filter }))
    // An empty list still becomes a source; only a missing reply is passed on as it is.
    return questions && listSource(questions)
  }

/**
 * The size goes to both pageSource and the request, so that they agree on where a page starts.
 * Page and size follow the filter, which therefore cannot change them, whereas it can replace
 * sortType.
 */
export const inPages =
  (url: string, filter: Query, size = 10) =>
  () =>
    pageSource(size, (page) =>
      getQuestionPage(url as QuestionPagePath, { sortType: '1', ...filter, page: String(page), size: String(size) }),
    )

export const byId =
  ({ list }: Bank, url: string, filter: Query) =>
  async (seed?: SourceSeed) => {
    const ids = seed?.ids ?? (await getQuestionIds(url as QuestionIdsPath, filter))
    return ids && idSource(ids, (ID) => list({ ID }))
  }
