import type { Account } from '../../../kernel/accounts'
import { shuffled } from '../../../kernel/random'
import { questionOf, questionsOf, type BankName } from '../bank'
import { answersOf, bookOf, entriesFor, isOwnSchool, mistakesOf, plateOf } from '../books'
import { ok, page, refuse, text, type Call, type Endpoints, type Fields } from '../legacy'
import { questionRecord } from '../record'
import { keepAnswer, keepResult, type StudyBook } from '../studyBook'

interface UploadEntry {
  questionID?: unknown
  selectAnswer?: unknown
}

/** The bank's questions of the plate; a school's bank is empty to people of other schools. */
const plateQuestions = (bank: BankName, fields: Fields, user: Account) =>
  bank === 'school' && !isOwnSchool(user, fields.schoolID) ? [] : questionsOf(bank, plateOf(fields))

const unanswered = (bank: BankName, { fields, user }: Call) =>
  plateQuestions(bank, fields, user)
    .map(({ id }) => id)
    .filter((id) => !bookOf(user).answers.has(id))

function answered(bank: BankName, { fields, user }: Call) {
  const book = bookOf(user)
  if (bank === 'general') return answersOf(book, fields)
  return isOwnSchool(user, fields.schoolID) ? entriesFor(book.answers, fields).filter(([one]) => one.bank === bank) : []
}

function statistics(bank: BankName, call: Call) {
  const answers = answered(bank, call)
  return ok({
    totalQuestions: plateQuestions(bank, call.fields, call.user).length,
    totalRecords: answers.length,
    errorRecords: answers.filter(([, { right }]) => !right).length,
  })
}

const answerSheet = (bank: BankName, call: Call) =>
  ok(answered(bank, call).map(([{ id }, { right }]) => ({ id, isCorrect: right ? 1 : 0 })))

/** Answered questions with the student's marks; with `isError` or `todayError` those of the wrong-question book. */
function answeredPage(bank: BankName, call: Call) {
  const { fields, user } = call
  const book = bookOf(user)
  const isBookOfMistakes = [fields.isError, fields.todayError].includes('1')
  const entries = isBookOfMistakes ? mistakesOf(book, fields) : answered(bank, call)
  const list = page<(typeof entries)[number]>(entries, fields).map(([question, { chosen }]) => ({
    ...questionRecord(question, book, chosen),
    isCorrect: book.answers.get(question.id)?.right ? 1 : 0,
  }))
  return ok({ list, totalRows: entries.length })
}

function keepUpload(fields: Fields, book: StudyBook) {
  const entries = fields.recordModel as UploadEntry[]
  if (!Array.isArray(entries)) return refuse('没有收到答题记录')
  const kept = entries.filter(({ questionID, selectAnswer }) => {
    const question = questionOf(questionID)
    return question && keepAnswer(book, question, text(selectAnswer))
  })
  if (fields.type === '1') keepResult(book, text(fields.knowledgePointID), Number(fields.correctDouble))
  return { ...ok(), message: `已保存${kept.length}道题的答题记录` }
}

/** Answers that come again, because the first reply was lost, count once. */
function upload({ fields, user }: Call) {
  const book = bookOf(user)
  const key = text(fields.uploadKey)
  const reply = book.uploads.get(key) ?? keepUpload(fields, book)
  if (key) book.uploads.set(key, reply)
  return reply
}

export default {
  'POST /questionInfoController/GetMyQuestionInfo': (call) => statistics('general', call),
  'POST /questionInfoController/school_GetMyQuestionInfo': (call) => statistics('school', call),

  'POST /questionInfoController/GetNoDoQuestionSort': (call) => ok(unanswered('general', call)),
  'POST /questionInfoController/school_GetNoDoQuestionSort': (call) => ok(unanswered('school', call)),
  'POST /questionInfoController/GetNoDoQuestionInfo': (call) => ok(shuffled(unanswered('general', call))),
  'POST /questionInfoController/school_GetNoDoQuestionInfo': (call) => ok(shuffled(unanswered('school', call))),

  'POST /questionInfoController/GetMyQuestionRecored': (call) => answeredPage('general', call),
  'POST /questionInfoController/school_GetMyQuestionRecored': (call) => answeredPage('school', call),
  'POST /questionInfoController/GetDoQuestionInfo': (call) => answerSheet('general', call),
  'POST /questionInfoController/school_GetDoQuestionInfo': (call) => answerSheet('school', call),

  'POST /questionInfoController/uploadQuestionRecord': upload,
  'POST /questionInfoController/school_uploadQuestionRecord': upload,

  'POST /feedbackController/feedbackQuestion': ({ fields }) =>
    text(fields.feedbackContent).trim() ? { ...ok(), message: '感谢反馈，老师会核对这道题' } : refuse('请输入反馈内容'),
} satisfies Endpoints
