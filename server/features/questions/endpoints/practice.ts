/*
 * Records the answers of a practising user and reports on them: counts, open questions, answer
 * sheets and pages of records. The general and the school endpoints share the same functions and
 * differ only in the bank name they pass, while both uploads use one handler. Reading goes through
 * `isOpen`, which gates the school bank. An upload first looks for its key among earlier ones;
 * only when there is none does `saveUpload` store the answers and pass the results on to tasks,
 * activity, study time and training.
 */
import { and, eq, sql } from 'drizzle-orm'
import { practice, type PlateCounts } from '@contract/questions/practice'
import type { AnswerMark, QuestionPage } from '@contract/questions/records'
import type { Account } from '../../../kernel/accounts'
import { now } from '../../../kernel/clock'
import { db } from '../../../kernel/database'
import { implement, ok, pageOf, refuse, type Call } from '../../../kernel/endpoint'
import { shuffled } from '../../../kernel/random'
import { countForTask } from '../../points/tasks'
import { recordActivity, recordStudyTime } from '../../profile/level'
import { mayUseSchoolBank, readableBy, readableQuestion } from '../access'
import { answeredIds, answersOf, answerTo, saveAnswer } from '../answers'
import { questionOf, questionsOf, type BankName, type BankQuestion } from '../bank'
import { mistakesOf } from '../mistakes'
import type { PointFilter } from '../questionRows'
import { recordFor, storedLetters } from '../records'
import { answerUploads, questionFeedback } from '../tables'
import { saveTrainingResult } from '../trainingLevels'

interface BankCall {
  fields: PointFilter & { schoolID: string }
  user: Account
}
type PageCall = Call<(typeof practice)['POST /questionInfoController/GetMyQuestionRecored']>
type UploadCall = Call<(typeof practice)['POST /questionInfoController/uploadQuestionRecord']>

/**
 * The general bank is open to everyone; the school bank depends on the user and the requested
 * school. Callers turn a closed bank into an empty list, so counts become 0 and no error is
 * raised.
 */
const isOpen = (bank: BankName, { fields, user }: BankCall) =>
  bank === 'general' || mayUseSchoolBank(user.userCode, fields.schoolID)

const plateQuestions = (bank: BankName, call: BankCall) => (isOpen(bank, call) ? questionsOf(bank, call.fields) : [])

const answered = (bank: BankName, call: BankCall) =>
  isOpen(bank, call) ? answersOf(call.user.userCode, bank, call.fields) : []

function unanswered(bank: BankName, call: BankCall) {
  // The answered ids are not split by bank; this does no harm, as they only strike out ids from
  // the questions of the wanted bank.
  const done = answeredIds(call.user.userCode, call.fields)
  return plateQuestions(bank, call)
    .map(({ id }) => id)
    .filter((id) => !done.has(id))
}

function counts(bank: BankName, call: BankCall): PlateCounts {
  const answers = answered(bank, call)
  return {
    totalQuestions: plateQuestions(bank, call).length,
    totalRecords: answers.length,
    errorRecords: answers.filter(({ isRight }) => !isRight).length,
  }
}

const answerSheet = (bank: BankName, call: BankCall): AnswerMark[] =>
  answered(bank, call).map(({ question, isRight }) => ({ id: question.id, isCorrect: isRight ? 1 : 0 }))

function answeredPage(bank: BankName, call: PageCall): QuestionPage {
  const {
    fields,
    user: { userCode },
  } = call
  // Either flag set to "1" switches the page from answers to the wrong-question book.
  const wantsMistakes = [fields.isError, fields.todayError].includes('1')
  const rows: { question: BankQuestion; chosen: string }[] = wantsMistakes
    ? mistakesOf(userCode, fields)
    : answered(bank, call)
  // The cut comes first, so full records are built for one page only. `chosen` comes from the row,
  // but `isCorrect` from the present answer: a mistake that was later answered right is still
  // listed, with 1.
  const list = pageOf(rows, fields.page, fields.size).map(({ question, chosen }) => ({
    ...recordFor(userCode, question, chosen),
    isCorrect: answerTo(userCode, question.id)?.isRight ? 1 : 0,
  }))
  return { list, totalRows: rows.length }
}

/**
 * Named gaps that the two prepared statements below fill at each run, so they are prepared once at
 * load. A key counts per user, and two users may send the same one.
 */
const uploadKey = { userCode: sql.placeholder('userCode'), uploadKey: sql.placeholder('uploadKey') }
const selectUpload = db
  .select()
  .from(answerUploads)
  .where(and(eq(answerUploads.userCode, uploadKey.userCode), eq(answerUploads.uploadKey, uploadKey.uploadKey)))
  .prepare()
const insertUpload = db
  .insert(answerUploads)
  .values({ ...uploadKey, savedCount: sql.placeholder('savedCount') })
  .prepare()

/** Skips the questions that the user may not read, so that the other answers are not lost. */
function saveUpload({ fields, user: { userCode } }: UploadCall) {
  const isReadable = readableBy(userCode)
  const saved = fields.recordModel.flatMap(({ questionID, selectAnswer, correctAnswer, questionTime }) => {
    const question = questionOf(questionID)
    if (!question || !isReadable(question)) return []
    // Must be asked before `saveAnswer`, after which the question would always look answered.
    const isNew = !answerTo(userCode, question.id)
    // The phone may hold the options in another order, so its letters are turned into stored ones
    // first. An answer that `saveAnswer` does not take is left out of all the totals below.
    const isSaved = saveAnswer(userCode, question, storedLetters(question, selectAnswer, correctAnswer))
    return isSaved
      ? {
          id: question.id,
          seconds: Math.max(Number(questionTime) || 0, 0),
          isNew,
          isRight: answerTo(userCode, question.id)!.isRight,
        }
      : []
  })
  const savedCount = saved.length
  countForTask(userCode, 'answer', ...saved.filter(({ isRight }) => isRight).map(({ id }) => id))
  // Only first answers count as activity, whereas the task above gets each right answer, new or
  // repeated.
  recordActivity(userCode, 'questions', saved.filter(({ isNew }) => isNew).length)
  // Rounds the sum and not the parts: three answers of 0.4 seconds give 1, not 0. Negative or
  // unreadable times were already turned into 0.
  recordStudyTime(userCode, Math.round(saved.reduce((sum, { seconds }) => sum + seconds, 0)))
  if (fields.type === '1' && fields.correctDouble !== undefined) {
    saveTrainingResult(userCode, fields.knowledgePointID, fields.correctDouble)
  }
  // Comes last, so an upload that fails on the way leaves no key here and is not mistaken for a
  // finished one when it is sent again.
  if (fields.uploadKey) insertUpload.run({ userCode, uploadKey: fields.uploadKey, savedCount })
  return savedCount
}

/** Answers that come again, because the first reply was lost, count once. */
function upload(call: UploadCall) {
  // `??` matters below: an earlier upload that saved 0 answers is still a known one and is not run
  // again. Uploads without a key are not stored, so they are saved each time.
  const earlier = selectUpload.get({ userCode: call.user.userCode, uploadKey: call.fields.uploadKey })
  return ok<void>(undefined, `已保存${earlier?.savedCount ?? saveUpload(call)}道题的答题记录`)
}

export default implement(practice, {
  'POST /questionInfoController/GetMyQuestionInfo': (call) => ok(counts('general', call)),
  'POST /questionInfoController/school_GetMyQuestionInfo': (call) => ok(counts('school', call)),

  'POST /questionInfoController/GetNoDoQuestionSort': (call) => ok(unanswered('general', call)),
  'POST /questionInfoController/school_GetNoDoQuestionSort': (call) => ok(unanswered('school', call)),
  'POST /questionInfoController/GetNoDoQuestionInfo': (call) => ok(shuffled(unanswered('general', call))),
  'POST /questionInfoController/school_GetNoDoQuestionInfo': (call) => ok(shuffled(unanswered('school', call))),

  'POST /questionInfoController/GetMyQuestionRecored': (call) => ok(answeredPage('general', call)),
  'POST /questionInfoController/school_GetMyQuestionRecored': (call) => ok(answeredPage('school', call)),
  'POST /questionInfoController/GetDoQuestionInfo': (call) => ok(answerSheet('general', call)),
  'POST /questionInfoController/school_GetDoQuestionInfo': (call) => ok(answerSheet('school', call)),

  'POST /questionInfoController/uploadQuestionRecord': upload,
  'POST /questionInfoController/school_uploadQuestionRecord': upload,

  'POST /feedbackController/feedbackQuestion': ({ fields, user: { userCode } }) => {
    // `refuse` has to throw, since `id` is taken from the result; no feedback is stored for a
    // question that the user may not read.
    const { id } = readableQuestion(userCode, fields.mainID) ?? refuse('没有找到这道题')
    db.insert(questionFeedback)
      .values({
        userCode,
        questionID: id,
        content: fields.feedbackContent,
        chosen: fields.selectAnswer,
        createdAt: now(),
      })
      .run()
    return ok(undefined, '感谢反馈，老师会核对这道题')
  },
})
