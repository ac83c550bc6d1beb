import { $cheeseApi, dataOf, sendRequest } from '@/utils/request'

export interface AnswerOption {
  /** The letter in the badge. */
  answerOptions: string
  /** Markup: text and pictures. */
  answerPath: string
  isCorrect: '0' | '1'
  questionBankID: number | string
  /** "0" plain, "1" chosen, after marking right, "2" chosen and wrong. */
  selected?: '0' | '1' | '2'
  /** The student chose it. */
  clickSelcet?: boolean
}

/** A question as the server sends it and as a finished practice is stored. */
export interface QuestionRecord {
  id: number
  questionID: number | string
  /** 1 is single choice, anything else multiple choice. */
  questionTypeID: number
  /** URI-encoded. */
  contentSummary: string
  /** A picture, or a sound when it holds "mp3". */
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
  /** Milliseconds from the first look to the answer. */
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
  /** The same however often the same answers are sent, so that they count once. */
  uploadKey?: string
  type?: string
  correctDouble?: string
  bigCategoryID?: string
  sectionID?: string
  knowledgePointID?: string
}

type Fields = Record<string, string | number>

const FETCH_TIMEOUT = 10_000

/** Body and header of a form as the question bank wants it. */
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
async function listQuestionBank(url: string, fields: Fields) {
  const data = await dataOf(
    sendRequest<{ list?: QuestionRecord[] }>({
      url,
      method: 'POST',
      ...multipart(fields),
      timeout: FETCH_TIMEOUT,
    }),
  )
  return data && (data.list ?? [])
}

export const listGeneralBank = (fields: Fields) => listQuestionBank('/questionBankController/ListQuestionBank', fields)

export const listSchoolBank = (fields: Fields) =>
  listQuestionBank('/schoolQuestionController/schoolListQuestionBank', fields)

export type QuestionPagePath =
  | '/questionInfoController/GetMyQuestionRecored'
  | '/questionInfoController/school_GetMyQuestionRecored'
  | '/questionInfoController/GetCollectionQuestionRecored'

/** Answered, wrong or collected questions, page by page. */
export const getQuestionPage = (url: QuestionPagePath, data: object) => dataOf($cheeseApi<QuestionPage>({ url, data }))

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

/** What a student has to say about a question. */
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
