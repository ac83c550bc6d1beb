/*
 * Checks that a school's questions stay within the school, whichever way they are asked for: by
 * id, by drawing, by starring, answering or giving feedback, and through their media. The tests
 * share one server that is reset before each of them, so stars, answers and changed memberships do
 * not carry over. The sample questions come from the bank in memory and are unaffected by that.
 */
import { beforeEach, expect, it } from 'vitest'
import { testServer } from '../../kernel/testServer'
import { otherStudents, STUDENT, TEACHER } from '../account/demoAccounts'
import { questions, questionsOf } from './bank'
import { questionRecord } from './records'

const { app, post } = await testServer()
beforeEach(() => post('/test/reset'))

const outsider = otherStudents[0]!.userCode
const plate = { bigCategoryID: '1', sectionID: '3' }
/**
 * Both samples lie on the same plate, so they differ in their bank and not in where they belong.
 */
const schoolQuestion = questionsOf('school', plate)[0]!
const generalQuestion = questionsOf('general', plate)[0]!
const ask = (path: string, userCode: string, fields: object = {}) =>
  post(`/questionInfoController/${path}`, userCode, { ...plate, ...fields })

it.each(['/questionBankController/ListQuestionBank', '/schoolQuestionController/schoolListQuestionBank'])(
  "%s gives a school's question by its id to members only",
  async (path) => {
    const listFor = async (userCode: string) => (await post(path, userCode, { ID: schoolQuestion.id })).data.list
    expect(await listFor(STUDENT)).toMatchObject([{ id: schoolQuestion.id }])
    expect(await listFor(outsider)).toEqual([])
  },
)

// Schools 0 and 2 do not own the bank. School 1 does, but naming it does not make the outsider a
// member.
it.each([
  [outsider, '0'],
  [outsider, '1'],
  [TEACHER, '2'],
])("draws none of the school's questions for %s in the name of school %s", async (userCode, SchoolID) => {
  const { data } = await post('/schoolQuestionController/schoolListQuestionBank', userCode, { SchoolID })
  expect(data.list).toEqual([])
})

it("takes no star, answer or feedback from a non-member for a school's question", async () => {
  const { id } = schoolQuestion
  expect((await ask('SetCollectionLevel', outsider, { recordID: id, collectionLevel: 1 })).code).toBe(201)
  const feedback = { mainID: id, feedbackContent: '答案有误' }
  expect((await post('/feedbackController/feedbackQuestion', outsider, feedback)).code).toBe(201)
  expect((await post('/feedbackController/feedbackQuestion', STUDENT, feedback)).code).toBe(200)

  // One upload mixes a school's question with a general one. The message reports one saved answer,
  // so the forbidden one is skipped without losing the other.
  const recordModel = [id, generalQuestion.id].map((questionID) => ({ questionID, selectAnswer: 'A' }))
  expect((await ask('school_uploadQuestionRecord', outsider, { recordModel })).message).toBe('已保存1道题的答题记录')
})

it("hides a school's starred and answered questions from whoever has left it", async () => {
  await ask('SetCollectionLevel', STUDENT, { recordID: schoolQuestion.id, collectionLevel: 1 })
  await ask('uploadQuestionRecord', STUDENT, { recordModel: [{ questionID: schoolQuestion.id, selectAnswer: 'A' }] })
  // Counts the starred and the answered questions, in that order.
  const totals = () =>
    Promise.all(
      ['GetCollectionQuestionRecored', 'school_GetMyQuestionRecored'].map(
        async (path) => (await ask(path, STUDENT, { schoolID: '1' })).data.totalRows,
      ),
    )
  expect(await totals()).toEqual([1, 1])
  // Nothing is deleted here, only the membership ends. The totals fall to 0 because it is checked
  // again on reading.
  await post('/test/set', undefined, { userCode: STUDENT, schoolList: [] })
  expect(await totals()).toEqual([0, 0])
})

// The media name of a school's question is derived from a hash of its content, while general
// questions use their id. The path with the id therefore leads to no score and is answered with
// JSON.
it("serves a school's score under the name in its record, but not under its id", async () => {
  const question = questions.find(({ bank, score, sound }) => bank === 'school' && score && !sound)!
  const typeOf = async (path: string) => (await app.inject(`/${path}`)).headers['content-type']
  expect(await typeOf(questionRecord(question).coverPicture)).toBe('image/svg+xml')
  expect(await typeOf(`static/question/score/${question.id}.svg`)).toContain('json')
})
