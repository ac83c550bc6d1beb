// @vitest-environment node
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { testServer } from '../kernel/testServer'

interface Listed {
  id: number
  questionBankAnswerList: { answerOptions: string, isCorrect: string }[]
}

const student = '100101'
/**
 * Sent with every post unless the call's own fields override it.
 */
const plate = { bigCategoryID: '1', sectionID: '3' }
let server: Awaited<ReturnType<typeof testServer>>

beforeAll(async () => {
  server = await testServer()
})
// Practice records would otherwise carry over from one test to the next and spoil the counts.
beforeEach(() => server.post('/test/reset'))

const post = async (path: string, fields: object = {}) =>
  (await server.post(path, student, { ...plate, ...fields })).data

/**
 * Draws ten questions unless the caller overrides a field.
 */
const draw = async (fields: object = {}): Promise<Listed[]> => {
  const fieldsOfDraw = { RandomNum: '10', SectionID: '3', BigCategoryID: '1', QuestionTypeID: '1', ...fields }
  return (await post('/questionBankController/ListQuestionBank', fieldsOfDraw)).list
}

/**
 * "1" asks for a right option and "0" for a wrong one; the question must have such an option.
 */
const letterOf = (question: Listed, isCorrect: string) =>
  question.questionBankAnswerList.find((option) => option.isCorrect === isCorrect)!.answerOptions

/**
 * Answers the first `wrong` questions wrongly and the rest correctly: with 3 of 10, places 0 to 2
 * are wrong.
 */
const upload = (questions: Listed[], wrong = 0) => {
  const recordModel = questions.map((question, place) => ({
    questionID: String(question.id),
    selectAnswer: letterOf(question, place < wrong ? '0' : '1'),
  }))
  return post('/questionInfoController/uploadQuestionRecord', { recordModel, recordModel_2: recordModel })
}

it('counts a practice once, however often it arrives', async () => {
  const paper = await draw()
  expect(new Set(paper.map(({ id }) => id)).size).toBe(10)

  await upload(paper, 3)
  // The same paper again: counting it twice would give 20 records and 6 errors instead of 10 and
  // 3.
  await upload(paper, 3)
  const counts = await post('/questionInfoController/GetMyQuestionInfo')
  expect(counts).toMatchObject({ totalRecords: 10, errorRecords: 3 })

  const left = await post('/questionInfoController/GetNoDoQuestionSort')
  expect(left).toHaveLength(counts.totalQuestions - 10)
  // A fresh draw must consist of questions not yet done, so none of the first ten may come back.
  expect((await draw()).every(({ id }) => left.includes(id))).toBe(true)
})
