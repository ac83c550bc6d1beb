import { $cheeseApi, dataOf, sendRequest } from './untyped'

export interface AnswerOption {
  /** The letter in the badge. */
  answerOptions: string
  /** HTML with text and images. */
  answerPath: string
  isCorrect: '0' | '1'
  questionBankID: number | string
  /** "0" not selected, "1" selected (after grading: correct), "2" selected and wrong. */
  selected?: '0' | '1' | '2'
  /** The student chose it. */
  clickSelcet?: boolean
}

/** A question as the server sends it; also the stored form of a finished practice's questions. */
export interface QuestionRecord {
  id: number
  questionID: number | string
  /** 1 is single choice, anything else multiple choice. */
  questionTypeID: number
  /** URI-encoded. */
  contentSummary: string
  /** An image path, or an audio path if it contains "mp3". */
  coverPicture?: string
  playCount?: number | string
  /** "1": the reference tone comes first. */
  standardAudio?: string
  collectionLevel?: number
  bigcategoryID: number | string
  sectionID: number | string
  knowledgePointID: number | string
  beat?: string | number
  bpm?: string | number
  questionBankAnswerList: AnswerOption[]
  /** Milliseconds from showing the question to answering it. */
  questionTime?: number
  /** In lists of answered questions: whether the answer was right. */
  isCorrect?: number | string | boolean
}

export type QuestionId = number | string

export interface QuestionPage {
  list: QuestionRecord[]
  totalRows: number
}

/** One answered question as it is uploaded. */
export interface UploadEntry {
  questionID: string
  selectAnswer: string
  correctAnswer: string
  questionTime?: number | null
  questionLongId?: number | string
}

export interface AnswerUpload {
  recordModel: UploadEntry[]
  recordModel_2?: UploadEntry[]
  /** Idempotency key: retries send the same value, so the answers count once. */
  uploadKey?: string
  type?: string
  correctDouble?: string
  bigCategoryID?: string
  sectionID?: string
  knowledgePointID?: string
}

type Fields = Record<string, string | number>

const FETCH_TIMEOUT = 10_000

/** Builds the multipart/form-data body and header that the question bank expects. */
export function multipart(fields: Fields) {
  const boundary = `----WebKitFormBoundary${Date.now()}`
  const parts = Object.entries(fields).flatMap(([name, value]) => [
    `--${boundary}`,
    `Content-Disposition: form-data; name="${name}"`,
    '',
    String(value),
  ])
  return {
    data: [...parts, `--${boundary}--`, ''].join('\r\n'),
    header: { 'Content-Type': `multipart/form-data; boundary=${boundary}` },
  }
}

/** Questions from a bank, drawn at random or, with the field `ID`, a single one. */
async function listQuestionBank(url: string, fields: Fields, isQuiet?: boolean) {
  const data = await dataOf(
    sendRequest<{ list?: QuestionRecord[] }>({
      url,
      method: 'POST',
      ...multipart(fields),
      timeout: FETCH_TIMEOUT,
      isQuiet,
    }),
  )
  return data && (data.list ?? [])
}

export const listGeneralBank = (fields: Fields, isQuiet?: boolean) =>
  listQuestionBank('/questionBankController/ListQuestionBank', fields, isQuiet)

export const listSchoolBank = (fields: Fields, isQuiet?: boolean) =>
  listQuestionBank('/schoolQuestionController/schoolListQuestionBank', fields, isQuiet)

export type QuestionPagePath =
  | '/questionInfoController/GetMyQuestionRecored'
  | '/questionInfoController/school_GetMyQuestionRecored'
  | '/questionInfoController/GetCollectionQuestionRecored'

/** Answered, wrong or collected questions, page by page. */
export const getQuestionPage = (url: QuestionPagePath, data: object, isQuiet?: boolean) =>
  dataOf($cheeseApi<QuestionPage>({ url, data, isQuiet }))

export type QuestionIdsPath =
  | `/questionInfoController/${'' | 'school_'}GetNoDoQuestion${'Sort' | 'Info'}`
  | '/questionInfoController/randomColltionQuestionInfo'
  | '/questionInfoController/randomErrQuestionInfo'
  | '/questionInfoController/GetNoTrainInfo'
  | '/questionInfoController/GetQuestionsByDifficulty'

/** The ids of a practice, in order. */
export const getQuestionIds = (url: QuestionIdsPath, data: object) => dataOf($cheeseApi<QuestionId[]>({ url, data }))

export type AnswerSheetPath =
  | '/questionInfoController/GetDoQuestionInfo'
  | '/questionInfoController/school_GetDoQuestionInfo'
  | '/questionInfoController/GetErrorQuestionInfo'

/** Which of the answered questions were answered right, in list order. */
export const getAnswerSheet = (url: AnswerSheetPath, data: object) =>
  dataOf($cheeseApi<Pick<QuestionRecord, 'isCorrect'>[]>({ url, data }))

export type AnswerUploadPath = `/questionInfoController/${'' | 'school_'}uploadQuestionRecord`

export const uploadAnswers = (url: AnswerUploadPath, data: AnswerUpload, isQuiet: boolean) =>
  $cheeseApi({ url, data, isQuiet })

/** 0 not collected, 1 important, 2 very important. */
export type CollectionLevel = 0 | 1 | 2

export const setCollectionLevel = (id: QuestionId, level: CollectionLevel) =>
  $cheeseApi<{ nowCollectionCount: number }>({
    url: '/questionInfoController/SetCollectionLevel',
    data: { collectionLevel: String(level), recordID: String(id) },
  })

export const sendQuestionFeedback = (question: QuestionRecord, feedbackContent: string, selectAnswer: string) =>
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
    },
    true,
  )
