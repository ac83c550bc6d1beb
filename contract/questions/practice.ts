import * as v from 'valibot'
import { data, endpoint } from '../endpoint'
import { decimal, filledText, list, optional, optionalText, paging, text } from '../fields'
import { mistakeFilter, pointFilter } from './filters'
import type { AnswerMark, QuestionPage } from './records'

/** A subject's total, answered and wrongly answered questions. */
export interface PlateCounts {
  totalQuestions: number
  totalRecords: number
  errorRecords: number
}

const uploadEntry = v.object({
  questionID: text(16),
  /** Letters, such as "A,C"; empty for a question that was only listened to. */
  selectAnswer: optionalText(32),
  correctAnswer: optionalText(32),
  /** In seconds. */
  questionTime: v.nullish(v.union([v.number(), text(32)])),
  questionLongId: optionalText(),
})

/** One answered question as it is uploaded. */
export type UploadEntry = v.InferInput<typeof uploadEntry>

const MAX_ANSWERS = 1000

const upload = endpoint(
  {
    ...pointFilter,
    recordModel: list(uploadEntry, MAX_ANSWERS),
    recordModel_2: v.nullish(list(uploadEntry, MAX_ANSWERS)),
    /** Idempotency key: retries send the same value, so the answers count once. */
    uploadKey: optionalText(),
    /** "1" for special training, whose share of right answers is `correctDouble`. */
    type: optionalText(8),
    correctDouble: optional(decimal(0, 1)),
  },
  data(),
  { maxBytes: 1024 ** 2 },
)

export type AnswerUpload = v.InferInput<typeof upload.fields>

/** `schoolID` counts for the school's endpoints only. */
const bankFilter = { ...pointFilter, schoolID: optionalText(16) }
const counts = endpoint(bankFilter, data<PlateCounts>())
const ids = endpoint(bankFilter, data<number[]>())
const answerSheet = endpoint(bankFilter, data<AnswerMark[]>())
const answeredPage = endpoint(
  { ...bankFilter, ...mistakeFilter, ...paging, isError: optionalText(8), sortType: optionalText(8) },
  data<QuestionPage>(),
)

export const practice = {
  'POST /questionInfoController/GetMyQuestionInfo': counts,
  'POST /questionInfoController/school_GetMyQuestionInfo': counts,
  /** The unanswered questions, in teaching order. */
  'POST /questionInfoController/GetNoDoQuestionSort': ids,
  'POST /questionInfoController/school_GetNoDoQuestionSort': ids,
  /** The unanswered questions, shuffled. */
  'POST /questionInfoController/GetNoDoQuestionInfo': ids,
  'POST /questionInfoController/school_GetNoDoQuestionInfo': ids,
  /** Answered questions with the student's marks; with `isError` or `todayError` "1" those of the wrong-question book. */
  'POST /questionInfoController/GetMyQuestionRecored': answeredPage,
  'POST /questionInfoController/school_GetMyQuestionRecored': answeredPage,
  'POST /questionInfoController/GetDoQuestionInfo': answerSheet,
  'POST /questionInfoController/school_GetDoQuestionInfo': answerSheet,
  'POST /questionInfoController/uploadQuestionRecord': upload,
  'POST /questionInfoController/school_uploadQuestionRecord': upload,
  'POST /feedbackController/feedbackQuestion': endpoint(
    {
      ...pointFilter,
      mainID: text(16),
      questionID: optionalText(),
      feedbackContent: filledText(1000, '请输入反馈内容'),
      selectAnswer: optionalText(32),
    },
    data(),
    { once: true },
  ),
}
