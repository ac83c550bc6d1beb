/*
 * Fetches questions and their ids, sends answers and keeps a student's marks on questions. The two
 * bank lists post a multipart form, while the rest goes through `$cheeseApi` as plain data. Where
 * general and school questions have separate endpoints, the caller picks the path, and the path's
 * type decides which fields it must pass.
 */
import type { Attempt } from '@/utils/attempt'
import { $cheeseApi, dataOf, recordOf, runRequest } from '@/utils/request'
import type { FieldsOf } from '@contract/api'
import type { AnswerUpload } from '@contract/questions/practice'
import type { CollectionLevel, QuestionPage, QuestionRecord } from '@contract/questions/records'
import { postBankForm } from './bankForm'

export type QuestionId = number | string

/**
 * Milliseconds, so 10 seconds for a bank request.
 */
const FETCH_TIMEOUT = 10_000

type BankPath = '/questionBankController/ListQuestionBank' | '/schoolQuestionController/schoolListQuestionBank'

/** Questions from a bank, drawn at random or, with the field `ID`, a single one. */
const bankList = (url: BankPath) => async (fields: FieldsOf<`POST ${BankPath}`>, isQuiet?: boolean) => {
  // `postBankForm` hands back an unchecked reply, so `runRequest` has to wrap it before `dataOf`
  // can unwrap it. It gets a function, not a promise, so the form is built and sent when that
  // function is called.
  const data = await dataOf(runRequest<QuestionPage>(() => postBankForm(url, fields, FETCH_TIMEOUT), { isQuiet }))
  // Missing data is handed on, but data without a list becomes an empty list. Callers can thus
  // tell "no answer" from "no questions".
  return data && (data.list ?? [])
}

export const listGeneralBank = bankList('/questionBankController/ListQuestionBank')

export const listSchoolBank = bankList('/schoolQuestionController/schoolListQuestionBank')

export type QuestionPagePath =
  | '/questionInfoController/GetMyQuestionRecored'
  | '/questionInfoController/school_GetMyQuestionRecored'
  | '/questionInfoController/GetCollectionQuestionRecored'

/** Answered, wrong or collected questions, page by page. */
export const getQuestionPage = (url: QuestionPagePath, data: FieldsOf<`POST ${QuestionPagePath}`>, isQuiet?: boolean) =>
  recordOf($cheeseApi({ url, data, isQuiet }), 'list', 'totalRows')

/**
 * The template stands for four paths: with or without `school_`, each ending in `Sort` or `Info`.
 */
export type QuestionIdsPath =
  | `/questionInfoController/${'' | 'school_'}GetNoDoQuestion${'Sort' | 'Info'}`
  | '/questionInfoController/randomColltionQuestionInfo'
  | '/questionInfoController/randomErrQuestionInfo'
  | '/questionInfoController/GetNoTrainInfo'
  | '/questionInfoController/GetQuestionsByDifficulty'

/** The ids of a practice, in order. */
export const getQuestionIds = (url: QuestionIdsPath, data: FieldsOf<`POST ${QuestionIdsPath}`>) =>
  dataOf($cheeseApi({ url, data }))

export type AnswerSheetPath =
  | '/questionInfoController/GetDoQuestionInfo'
  | '/questionInfoController/school_GetDoQuestionInfo'
  | '/questionInfoController/GetErrorQuestionInfo'

/** Which of the answered questions were answered right, in list order. */
export const getAnswerSheet = (url: AnswerSheetPath, data: FieldsOf<`POST ${AnswerSheetPath}`>) =>
  dataOf($cheeseApi({ url, data }))

export type AnswerUploadPath = `/questionInfoController/${'' | 'school_'}uploadQuestionRecord`

export const uploadAnswers = (url: AnswerUploadPath, data: AnswerUpload, isQuiet: boolean) =>
  $cheeseApi({ url, data, isQuiet })

/**
 * `id` goes out as `recordID`, and both values travel as text: level 2 is sent as "2".
 */
export const setCollectionLevel = (id: QuestionId, level: CollectionLevel) =>
  $cheeseApi({
    url: '/questionInfoController/SetCollectionLevel',
    data: { collectionLevel: String(level), recordID: String(id) },
  })

/**
 * Two ids of the question travel: `mainID` is the record's own `id`, `questionID` the question's.
 * Swapping them would still compile, as both are made strings.
 */
export const sendQuestionFeedback = (
  question: QuestionRecord,
  feedbackContent: string,
  selectAnswer: string,
  attempt: Attempt,
) =>
  $cheeseApi(
    {
      url: '/feedbackController/feedbackQuestion',
      data: {
        mainID: String(question.id),
        bigCategoryID: String(question.bigcategoryID),
        sectionID: String(question.sectionID),
        knowledgePointID: String(question.knowledgePointID),
        questionID: String(question.questionID),
        feedbackContent,
        selectAnswer,
      },
      attempt,
    },
    true,
  )
