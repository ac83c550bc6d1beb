/*
 * Checks what happens when a phone sends a request again because the reply was lost. The first
 * three tests send an idempotency key and compare both the answers and the effects, such as the
 * balance after a withdrawal or the number of distinct posts. The last one repeats deletions and
 * decisions without giving a key, so there the handlers themselves have to accept that the work is
 * already done.
 */
import { expect, test } from 'vitest'
import { ANSWER_KEPT, QUESTION_HEADER } from '@contract/attempts'
import { PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../features/account/demoAccounts'
import { DemoExam } from '../features/exams/demoExams'
import { CONSERVATORY, demoRooms, demoTests } from '../features/school/demoTests'
import { sqlite } from './database'
import { testServer } from './testServer'

const NEWCOMER = '100000'
const TEACHERS_CARD = 1

test('a request that is sent again after a lost reply takes effect once and has the first one’s answer', async () => {
  const server = await testServer()
  const send = (url: string, user: string, payload: object, key: string) =>
    server.send(user, { method: 'POST', url, payload, headers: { 'idempotency-key': key } })
  const balance = async () => (await server.get('/GetTeacherEarnings', TEACHER)).data.Amount

  const before = await balance()
  const withdraw = (key: string, amount = '100') => send('/Withdraw', TEACHER, { amount, bankID: TEACHERS_CARD }, key)
  expect((await withdraw('a', '1000000')).code).toBe(202)
  // Sent one after the other with the same key and content, so both have the same digest and the
  // second gets the kept answer: the balance falls by 100, not by 200.
  const replies = [await withdraw('a'), await withdraw('a')]
  expect([replies.map(({ code }) => code), await balance()]).toEqual([[200, 200], before - 100])
  // Another amount is another action, and so is the same one once no phone repeats it any more.
  await withdraw('a', '200')
  // An answer counts while it is younger than ANSWER_KEPT, so after this the same key and amount
  // withdraw anew.
  await server.advance(ANSWER_KEPT + 1)
  await withdraw('a')
  // Withdrawn by now: 100 once for the pair, 200 for the other amount, and 100 after the answer
  // expired.
  expect(await balance()).toBe(before - 400)

  const post = { content: '练琴', pngORMp4Type: 'png', isPublished: 1 }
  const publish = (key: string, user = NEWCOMER) => send('/Publish/SavePublish', user, post, key)
  // Both are under way together, so the second can't rely on an answer that was kept before it was
  // sent.
  const [first, again] = await Promise.all([publish('a'), publish('a')])
  expect(again).toEqual(first)
  const others = [await publish('b'), await publish('a', STUDENT)].map(({ data }) => data)
  // Another key makes another post, and so does the same key from another user: three different
  // values.
  expect(new Set([first.data, ...others]).size).toBe(3)
})

test('a question about a request brings its answer, and never does what was asked for', async () => {
  const server = await testServer()
  const headers = { 'idempotency-key': 'a' }
  const send = (more = {}) =>
    server.send(TEACHER, {
      method: 'POST',
      url: '/Withdraw',
      payload: { amount: '100', bankID: TEACHERS_CARD },
      headers: { ...headers, ...more },
    })
  const ask = () => send({ [QUESTION_HEADER]: 'true' })
  const balance = async () => (await server.get('/GetTeacherEarnings', TEACHER)).data.Amount

  const before = await balance()
  // Nothing was asked for yet under this key, so the question finds no answer, and asking moves no
  // money.
  expect([(await ask()).code, await balance()]).toEqual([503, before])
  // The later spread in `send` replaces the key, which leaves a question that belongs to no
  // request.
  const withoutKey = await send({ [QUESTION_HEADER]: 'true', 'idempotency-key': '' })
  expect([withoutKey.code, await balance()]).toEqual([503, before])
  await send()
  expect([(await ask()).code, await balance()]).toEqual([200, before - 100])
})

test('a repetition waits for the first request, and a password in the answer is not to be read in the database', async () => {
  const server = await testServer()
  const payload = { teacherName: '新老师', teacherSex: '女', schoolID: 1, idCardNub: '', phoneNumber: '' }
  const url = '/schoolInfoController/SchoolAddTeacher'
  const add = () => server.send(PRINCIPAL, { method: 'POST', url, payload, headers: { 'idempotency-key': 'a' } })
  const [{ data }, meanwhile] = await Promise.all([add(), add()])
  expect(data.password).toBeTruthy()
  expect(meanwhile.data).toEqual(data)
  // The serialized database holds the content of every table, so a password in plain text would
  // show up wherever it was stored. The repetition below still gets it, because its key opens the
  // sealed answer.
  expect(sqlite.serialize().includes(data.password)).toBe(false)
  expect((await add()).data).toEqual(data)
})

/**
 * The left join keeps courses that have no price.
 */
const ofCourse = (column: string, condition: string) =>
  sqlite.prepare(`select ${column} from courses left join coursePrices on courseId = courses.id where ${condition}`)

// A payload may be a function because this table is built while the file loads, before a test has
// its server; a row looked up in the database is fetched inside the test.
test.each<[what: string, user: string, url: string, payload?: object | (() => object)]>([
  ['a post', STUDENT, '/Publish/RemovePublish', { id: 1 }],
  ['a book that is gone', STUDENT, '/api/Book/gone'],
  ['a test', PRINCIPAL, '/artTestController/delegetTest', { testID: demoTests.upcoming }],
  ['a room', PRINCIPAL, '/artTestController/delegetRoomTest', { testRoomID: demoRooms.upcoming }],
  [
    'a teacher of the school',
    PRINCIPAL,
    '/schoolInfoController/deleteSchoolTeacher',
    { schoolID: CONSERVATORY, teacherUserCode: SCHOOL_TEACHER },
  ],
  [
    'an online exam',
    STUDENT,
    '/artExaminationController/deleteArtMyExamination',
    { examinationID: DemoExam.ofStudent },
  ],
  [
    'a draft of a course',
    TEACHER,
    '/deleteCouresOrAssemble',
    () => ({ type: 1, couseID: ofCourse('courses.id', `author = '${TEACHER}' and state = 0`).pluck().get() }),
  ],
  ['a request to join a school', STUDENT, '/schoolInfoController/studentDealInfo', { recordID: 2, status: '1' }],
])('deleting or deciding %s again succeeds: the first answer may have been lost', async (_what, user, url, payload) => {
  const server = await testServer()
  const fields = typeof payload === 'function' ? payload() : payload
  // The elements are awaited in order, so the second request leaves after the first was answered.
  const codes = [await server.post(url, user, fields), await server.post(url, user, fields)].map(({ code }) => code)
  expect(codes).toEqual([200, 200])
})
