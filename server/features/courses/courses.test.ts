import { ALL_FORMATS, BufferSource, Input } from 'mediabunny'
import { beforeEach, describe, expect, it } from 'vitest'
import type { CourseInfo, RecommendedTeacher } from '@contract/courses'
import { db } from '../../kernel/database'
import { testServer } from '../../kernel/testServer'
import { lessonVideos } from '../../media/seedVideos'
import { STUDENT, TEACHER } from '../account/demoAccounts'
import { footprints } from '../profile/tables'
import { coursePrices, coursePurchases } from './tables'

/**
 * Seeded courses, named after what someone who has not paid may watch. The last is visible to its
 * author alone.
 */
const [TWO_LESSONS_FREE, FREE, FIVE_SECONDS_FREE, NO_PREVIEW, DRAFT] = [1, 2, 3, 4, 21]

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => void (server = await testServer()))

const list = async (filter: object, user = STUDENT) => (await server.post('/ListCouseInfo', user, filter)).data
const course = async (id: number, user = STUDENT): Promise<CourseInfo> => (await list({ id }, user)).list[0]
/**
 * The data is null when there is nothing to pay and undefined when the order is refused; the tests
 * tell the two apart.
 */
const order = async (couseID: number) => (await server.post('/api/CouseOrder/create', STUDENT, { couseID })).data
const pay = (orderId: string) => server.post('/standIn/pay', undefined, { orderId })
const confirm = (orderId: string, user = STUDENT) => server.post('/api/CouseOrder/confirm', user, { orderId })

/** Zero when no video comes. */
async function secondsServed(url: string) {
  const { headers, rawPayload } = await server.app.inject({ url })
  // An error reply is not a video either, so a refused address also counts as zero seconds.
  if (!String(headers['content-type']).startsWith('video/')) return 0
  return new Input({ source: new BufferSource(rawPayload), formats: ALL_FORMATS }).computeDuration()
}

describe('the list', () => {
  // Sort type 0 goes by plays and 1 by publication, highest first. Page 2 of size 2 holds the
  // third and fourth rows. A '%' is searched for literally; as a wildcard it would match every
  // title.
  it.each([
    [{ sortType: 0, size: 2 }, [1, 2]],
    [{ sortType: 1, size: 2, page: 2 }, [18, 17]],
    [{ userCode: TEACHER, isAssemble: 0 }, [17, 11]],
    [{ specialID: 4, title: '音阶' }, [15]],
    [{ title: '%' }, []],
  ])('filters and sorts by %o', async (filter, ids) => {
    expect((await list(filter)).list.map(({ id }: CourseInfo) => id)).toEqual(ids)
  })

  it('shows a draft to its author only', async () => {
    // The author's totals include the draft, while the student, who asks next for the same
    // teacher's drafts, gets none.
    expect(await list({ userCode: TEACHER }, TEACHER)).toMatchObject({ totalRows: 6, noAssembleTotal: 3 })
    expect(await list({ userCode: TEACHER, isPublish: 0 })).toMatchObject({ list: [], totalRows: 0 })
    expect(await course(DRAFT)).toBeUndefined()
    expect(await order(DRAFT)).toBeUndefined()
  })
})

describe('lessons', () => {
  // One word per lesson in order, so that a whole course fits in a row of the table below.
  const accessOf = ({ assembleInfoList }: CourseInfo) => assembleInfoList.map(({ access }) => access).join(' ')

  it.each([
    [TWO_LESSONS_FREE, STUDENT, 'full full locked locked locked locked'],
    [TWO_LESSONS_FREE, TEACHER, 'full full full full full full'],
    [FREE, STUDENT, 'full full full full full'],
    [FIVE_SECONDS_FREE, STUDENT, 'preview locked locked locked'],
    [NO_PREVIEW, STUDENT, 'locked locked locked locked'],
  ])('of course %i are open to %s as %s', async (id, user, access) => {
    const found = await course(id, user)
    expect(accessOf(found)).toBe(access)
    // A lesson has no address exactly when it is locked; a preview has one too.
    for (const lesson of found.assembleInfoList) expect(!lesson.fileName).toBe(lesson.access === 'locked')
  })

  it('lets a preview by time run on into the next lesson', async () => {
    // Sets the value on every price row, which does no harm as the test opens a single course.
    db.update(coursePrices).set({ trialValue: '20.7' }).run()
    const found = await course(FIVE_SECONDS_FREE)
    expect(accessOf(found)).toBe('full preview locked locked')
    // The first lesson uses up about 17.7 of the 20.7 seconds and some 3 are left for the second.
    // The check accepts a difference of less than half a second.
    expect(await secondsServed(found.assembleInfoList[1]!.fileName)).toBeCloseTo(3, 0)
  })

  it('serves no more than the preview until the course is paid', async () => {
    const { fileName } = (await course(FIVE_SECONDS_FREE)).assembleInfoList[0]!
    // The cut need not fall on exactly 5 seconds, so a slightly shorter video passes, but hardly a
    // longer one.
    const seconds = await secondsServed(fileName)
    expect(seconds).toBeGreaterThan(4.5)
    expect(seconds).toBeLessThanOrEqual(5.01)
    const { orderId } = await order(FIVE_SECONDS_FREE)
    await pay(orderId)
    await confirm(orderId)
    // The same address as before: the limit is worked out at each request and is not part of the
    // address.
    expect(await secondsServed(fileName)).toBeGreaterThan(16)
  })

  it('serves nothing under an altered, expired or public address', async () => {
    const { fileName } = (await course(TWO_LESSONS_FREE)).assembleInfoList[0]!
    expect(await secondsServed(fileName)).toBeGreaterThan(16)
    // Another lesson's id and another viewer both break the signature. The third address is the
    // one under which the seeded video is stored, which must not give it away.
    for (const url of [fileName.replace('/1?', '/3?'), fileName.replace(STUDENT, TEACHER), lessonVideos[0]!.address])
      expect(await secondsServed(url)).toBe(0)
    // One hour more than the 12 for which an address is valid.
    await server.advance(13 * 3_600_000)
    expect(await secondsServed(fileName)).toBe(0)
  })
})

describe('buying', () => {
  const purchases = () =>
    db
      .select()
      .from(coursePurchases)
      .all()
      .filter(({ buyer, courseId }) => buyer === STUDENT && courseId === 11)

  it('counts a payment once, in cents, and only for its payer', async () => {
    const { orderId, amount } = await order(11)
    expect(amount).toBe(29.9)
    // Nothing has been paid yet, so confirming must fail.
    expect((await confirm(orderId)).code).toBe(202)
    await pay(orderId)
    expect((await confirm(orderId, '100000')).code).not.toBe(200)
    expect([(await confirm(orderId)).code, (await confirm(orderId)).code]).toEqual([200, 200])
    // A single row after two successful confirmations, with 29.9 stored as 2990 cents.
    expect(purchases()).toMatchObject([{ cents: 2990 }])
    expect(await order(11)).toBeNull()
  })

  it.each([
    ['opening the course', () => course(11)],
    ['ordering again', () => order(11)],
  ])('makes up for a lost confirmation on %s', async (_name, act) => {
    // No confirmation follows, as if the app had closed after paying. Opening the course or
    // ordering again must then record the purchase.
    await pay((await order(11)).orderId)
    await act()
    expect(purchases()).toHaveLength(1)
  })

  it('lets only the newest order be paid', async () => {
    // The elements are awaited in turn, so the second order is the newer one and cancels the
    // first.
    const [first, second] = [await order(11), await order(11)]
    expect([(await pay(first.orderId)).code, (await pay(second.orderId)).code]).toEqual([201, 200])
  })
})

it('lists teachers by field, with their published courses', async () => {
  const teachers = async (CertifiedType: string): Promise<RecommendedTeacher[]> =>
    (await server.post('/api/CertifiedController/GetRecommendedTeachers', STUDENT, { CertifiedType })).data.list
  expect(await teachers('')).toHaveLength(7)
  // Five courses, where the teacher's own list above has six: the draft does not count.
  expect(await teachers('钢琴')).toMatchObject([{ userCode: TEACHER, courses: 5, hotCourse: '钢琴即兴伴奏入门' }])
  expect(await teachers('杂技')).toEqual([])
})

it('keeps one footprint for each target', async () => {
  // '01' is the same target as '1', and a draft that this user cannot see leaves no footprint, so
  // four requests make two rows.
  for (const query of ['type=1&value=1', 'type=1&value=01', `type=2&value=${TEACHER}`, `type=1&value=${DRAFT}`])
    await server.post(`/addLookHistory?${query}`, '100000')
  const own = db
    .select()
    .from(footprints)
    .all()
    .filter(({ userCode }) => userCode === '100000')
  expect(own.map(({ target }) => target)).toEqual(['1', TEACHER])
})
