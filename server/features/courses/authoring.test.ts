/*
 * Runs the author's requests against a test server and checks what the author, a buyer and another
 * teacher then see. The helpers at the top post as the teacher and read courses back through
 * `/ListCouseInfo`, so most checks look at replies instead of tables. `uploadLesson` goes through
 * the requests of an upload but leaves it open; a test ends it with `setState` and the draft
 * state. Time moves by `server.advance`, which sets off reviews and the sweeping of unfinished
 * courses.
 */
import { readFileSync } from 'node:fs'
import { eq } from 'drizzle-orm'
import { beforeEach, expect, it } from 'vitest'
import { ReviewState, type CourseInfo } from '@contract/courses'
import { eventually } from '../../../tests/eventually'
import { DAY, MINUTE } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { uploads } from '../../kernel/tables'
import { testServer } from '../../kernel/testServer'
import { withFiles } from '../../kernel/uploads'
import { seedVideos } from '../../media/seedVideos'
import { otherTeachers, STUDENT, TEACHER } from '../account/demoAccounts'
import { storeChunk } from '../recording/chunks'
import { mergedFileOf } from '../recording/uploadKeys'
import { convertedVideo } from '../uploads/videos'
import { courses } from './tables'

/**
 * Seeded courses of the teacher: 1 is published, has a price and six lessons; 21 is a draft.
 */
const [COLLECTION, DRAFT] = [1, 21]
const COLLEAGUE = otherTeachers[0]!.userCode
const details = { specialID: 3, title: '新课', introduce: '八个字的课程简介', isSelf: 1, isAssemble: 0 }
const price = { totalPrice: 99, discountPrice: 19.99, isTrialAllowed: false, trialType: 1 }

/**
 * Replaced before each test. The tests count on finding the seeded data again, since several of
 * them delete lessons or change prices.
 */
let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => void (server = await testServer()))

const post = (path: string, fields: object) => server.post(path, TEACHER, fields)
const list = async (filter: object, user = TEACHER): Promise<CourseInfo[]> =>
  (await server.post('/ListCouseInfo', user, filter)).data.list
/**
 * Undefined, in spite of the `!`, when the user may not see the course. The last test relies on
 * that.
 */
const course = async (id: number, user = TEACHER) => (await list({ id }, user))[0]!
/**
 * In the order shown, so comparing two results checks the sequence as well as the members.
 */
const lessonIds = async (id: number) => (await course(id)).assembleInfoList.map((lesson) => lesson.id)
const setState = (courseID: number, isPublish: number) => post('/publishCourse', { courseID, isPublish })
const countUploads = () => db.select().from(uploads).all().length

/**
 * Returns the new lesson's id while the lesson is still unlisted. Its requests depend on each
 * other: the path from `/getFilePath` names the place for the chunk and for the merge, and the
 * length can be measured only once the merged file exists.
 */
async function uploadLesson(courseID: number) {
  const { assembleID, filePathName: filePath } = (await post('/getFilePath', { courseID })).data
  await post('/UpadateAssembleInfo', { id: assembleID, couseID: courseID, assembleName: '加课', assembleNumber: 1 })
  // Stored directly instead of through a request, as a single chunk, which is why the merge below
  // asks for one.
  await withFiles(TEACHER, [readFileSync(seedVideos[0]!.path)], ([file]) => storeChunk(filePath, TEACHER, 0, 1, file))
  await post('/MergeChunks', { filePath, totalChunks: 1 })
  // The server waits some seconds for a video's length, which a busy machine may exceed.
  await eventually(() => expect(convertedVideo(mergedFileOf(filePath)!.address).seconds).toBeGreaterThan(1))
  // The 1 sent here is wrong for this video. The test that later expects 9 seconds passes only if
  // the server prefers its own measurement.
  await post('/updateVideoTime', { assembleInfoID: assembleID, videoTime: 1 })
  return assembleID as number
}

it('adds a lesson at the end, only when its upload ends, and deletes it with its files', async () => {
  // The number of uploads is taken before the lesson exists, so that the end of the test can show
  // that no file stays behind.
  const [before, files] = [await lessonIds(COLLECTION), countUploads()]
  const added = await uploadLesson(COLLECTION)
  expect(await lessonIds(COLLECTION)).toEqual(before)

  await setState(COLLECTION, ReviewState.draft)
  // Ending the upload a second time must not add the lesson again.
  await setState(COLLECTION, ReviewState.draft)
  expect(await lessonIds(COLLECTION)).toEqual([...before, added])
  expect((await course(COLLECTION)).assembleInfoList.at(-1)).toMatchObject({
    assembleNumber: before.length + 1,
    videoTime: 9,
  })

  await post('/deleteCouresOrAssemble', { type: 2, couseID: COLLECTION, assembleID: added })
  expect([await lessonIds(COLLECTION), countUploads()]).toEqual([before, files])
})

it('neither lists nor reviews an unfinished course, and sweeps it away', async () => {
  const files = countUploads()
  const id = (await post('/AddCouseInfoVode', details)).data
  // Refused because the course has no lesson at all.
  expect((await setState(id, ReviewState.draft)).code).toBe(202)
  await uploadLesson(id)
  // Refused although a lesson has been uploaded: asking for a review does not end the upload, only
  // the draft state does.
  expect((await setState(id, ReviewState.pending)).code).toBe(202)
  expect(await list({ title: details.title })).toEqual([])
  // Long enough for the sweep to take the abandoned course, its row as well as its files.
  await server.advance(8 * DAY)
  expect([db.select().from(courses).where(eq(courses.id, id)).all(), countUploads()]).toEqual([[], files])
})

// Each row gives the reviewer's answer, whether the author withdraws first, and the final state.
// In the last row the approval must not publish a course that was withdrawn.
it.each([
  ['approve', false, ReviewState.published],
  ['refuse', false, ReviewState.rejected],
  ['approve', true, ReviewState.draft],
])('ends a review (%s, cancelled: %s) in state %d', async (outcome, isCancelled, state) => {
  // Set before the course is submitted, so that the review ends with this outcome when the clock
  // moves on.
  await server.post('/test/reviews', undefined, { outcome })
  await setState(DRAFT, ReviewState.pending)
  if (isCancelled) await setState(DRAFT, ReviewState.draft)
  await server.advance(MINUTE)
  expect((await course(DRAFT)).isPublish).toBe(state)
})

it('lets only a certified teacher create a course, and only its author change it', async () => {
  const before = await list({ isSelf: 1 })
  const ids = await lessonIds(COLLECTION)
  // The reversed order, '6,5,4,3,2,1' for six lessons. It is valid in itself, so the colleague's
  // request can fail only for want of ownership.
  const assembleNumbers = ids.map((_id, place) => ids.length - place).join()
  const replies = await Promise.all([
    server.post('/AddCouseInfoVode', STUDENT, details),
    server.post('/AddCouseInfoVode', COLLEAGUE, { ...details, id: COLLECTION }),
    server.post('/getFilePath', COLLEAGUE, { courseID: COLLECTION }),
    server.post('/publishCourse', COLLEAGUE, { courseID: COLLECTION, isPublish: 0 }),
    server.post('/deleteCouresOrAssemble', COLLEAGUE, { type: 1, couseID: DRAFT }),
    server.post('/deleteCouresOrAssemble', COLLEAGUE, { type: 2, couseID: COLLECTION, assembleID: ids[0] }),
    server.post('/UpadateAssembleInfoAssembleNumber', COLLEAGUE, { ids: ids.join(), assembleNumbers }),
    server.post('/api/CousePrice/add', COLLEAGUE, { ...price, couseID: COLLECTION }),
    server.get(`/api/CousePrice/delete/${(await course(COLLECTION)).priceInfo!.id}`, COLLEAGUE),
    // The author may neither skip the review nor send an order that leaves lessons out.
    post('/AddCouseInfoVode', { ...details, id: COLLECTION }),
    post('/UpadateAssembleInfo', { id: ids[0], couseID: COLLECTION, assembleName: '改名' }),
    setState(DRAFT, ReviewState.published),
    post('/deleteCouresOrAssemble', { type: 1, couseID: COLLECTION }),
    post('/UpadateAssembleInfoAssembleNumber', { ids: `${ids[1]},${ids[0]}`, assembleNumbers: '1,2' }),
  ])
  // The codes alone would not show a request that was refused after a partial write, so the
  // teacher's whole list is compared as well.
  expect(replies.map(({ code }) => code)).not.toContain(200)
  expect(await list({ isSelf: 1 })).toEqual(before)
})

const order = async (buyer: string) =>
  (await server.post('/api/CouseOrder/create', buyer, { couseID: COLLECTION })).data as {
    orderId: string
    amount: number
  }
/**
 * Gives the code instead of throwing, since one test expects a payment to fail.
 */
const pay = async ({ orderId }: { orderId: string }) =>
  (await server.post('/standIn/pay', undefined, { orderId })).code as number

it('leaves a deleted lesson, in its place, with whoever had paid for the course', async () => {
  await post('/api/CousePrice/add', { ...price, couseID: COLLECTION })
  const sold = await lessonIds(COLLECTION)
  // Two orders for the course with all its lessons: the student's is paid before the deletions,
  // the colleague's is still open during them.
  const [paid, open] = [await order(STUDENT), await order(COLLEAGUE)]
  await pay(paid)
  const idsFor = async (user: string) => (await course(COLLECTION, user)).assembleInfoList.map(({ id }) => id)

  // For lessons a to f this leaves `last` as f and deletes e, d, c, b, a in that order.
  const [last, ...deleted] = [...sold].reverse()
  for (const assembleID of deleted) await post('/deleteCouresOrAssemble', { type: 2, couseID: COLLECTION, assembleID })
  expect(await pay(open), 'an order for the course as it was').not.toBe(200)
  // A fresh order can be paid, but it buys the course as it is now, so the colleague sees none of
  // the deleted lessons.
  await pay(await order(COLLEAGUE))
  const added = await uploadLesson(COLLECTION)
  await setState(COLLECTION, ReviewState.draft)
  // The author sees two lessons and so numbers them 1 and 2. The five deleted ones keep their
  // positions, which puts both behind them in the student's list.
  await post('/UpadateAssembleInfoAssembleNumber', { ids: `${added},${last}`, assembleNumbers: '1,2' })

  expect(await idsFor(TEACHER)).toEqual([added, last])
  expect(await idsFor(COLLEAGUE)).toEqual([added, last])
  const { assembleInfoList } = await course(COLLECTION, STUDENT)
  // Five deleted lessons that the student had bought, then the two current ones in their new
  // order: seven in all, numbered without gaps.
  expect(assembleInfoList.map(({ id }) => id)).toEqual([...sold.slice(0, -1), added, last])
  expect(assembleInfoList.map(({ assembleNumber }) => assembleNumber)).toEqual([1, 2, 3, 4, 5, 6, 7])
  // The first entry is a deleted lesson, so its video file must have outlived the deletion.
  const { headers } = await server.app.inject({ url: assembleInfoList[0]!.fileName })
  expect(headers['content-type']).toBe('video/mp4')
})

it('leaves a course with whoever has paid, when it is taken down and deleted', async () => {
  await post('/api/CousePrice/add', { ...price, couseID: COLLECTION })
  const sale = await order(STUDENT)
  // The discounted price, not the total of 99, and unchanged by the way through cents.
  expect(sale.amount).toBe(19.99)
  await pay(sale)
  // A published course cannot be deleted, so it goes back to draft first.
  await setState(COLLECTION, ReviewState.draft)
  await post('/deleteCouresOrAssemble', { type: 1, couseID: COLLECTION })

  const { fileName } = (await course(COLLECTION, STUDENT)).assembleInfoList.at(-1)!
  expect((await server.app.inject({ url: fileName })).headers['content-type']).toBe('video/mp4')
  expect([await course(COLLECTION), await course(COLLECTION, COLLEAGUE)]).toEqual([undefined, undefined])
  // The buyer can still open the deleted course by its id, but it no longer appears among the
  // teacher's courses.
  expect((await list({ userCode: TEACHER }, STUDENT)).map(({ id }) => id)).not.toContain(COLLECTION)
})
