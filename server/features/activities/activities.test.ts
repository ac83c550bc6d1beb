/*
 * Tests the life of an activity over HTTP: submitting, approval, lists, registration, check-in and
 * the import of articles. Nearly all times are relative to the server's clock, which the tests
 * move instead of waiting, and approval arrives once it has moved on by a minute. Helpers take the
 * viewer as an argument, with the student as default, because what a reply shows depends on who
 * asks.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import type { ActivityRecord } from '@contract/activities'
import { registerAccount } from '../../kernel/accounts'
import { DAY, HOUR, localTime, MINUTE, now } from '../../kernel/clock'
import { beginSession } from '../../kernel/sessions'
import { testServer } from '../../kernel/testServer'
import { cancelAccount } from '../account/cancellation'
import { STUDENT, TEACHER } from '../account/demoAccounts'

let server: Awaited<ReturnType<typeof testServer>>
// A new server for each test gives the seeded activities the same ids again, which the expected
// lists name directly.
beforeEach(async () => {
  server = await testServer()
})

const venue = { latitude: 30.5, longitude: 114.3 }
const detail = (id: number, viewer = STUDENT) => server.get(`/api/HuoDong/${id}/1`, viewer)
const register = (id: number, user = STUDENT, query = '') =>
  server.post(`/api/HuoDong/${id}/register${query}`, user, {})
/**
 * Keeps only the ids, in the order of the reply, so filters and sorting can be compared at once.
 */
const listed = async (query: string, viewer = STUDENT) =>
  (await server.get(`/api/HuoDong/public?PageSize=20&${query}`, viewer)).data.items.map(({ id }: ActivityRecord) => id)

/**
 * A complete, valid submission; `changes` come last and replace single fields. It starts in 60
 * minutes, when registration also closes, and check-in is open from minute 50 to 70.
 */
const submit = (changes: object = {}) =>
  server.post('/api/HuoDong/submit', TEACHER, {
    title: '合唱排练',
    startTime: localTime(now() + HOUR),
    endTime: localTime(now() + 3 * HOUR),
    enrollmentEndTime: localTime(now() + HOUR),
    location: '排练厅',
    ...venue,
    maxEnrollment: 10,
    organizer: '合唱团',
    description: '欢迎参加',
    content: '<p>详情</p>',
    coverImg: '/uploads/cover.jpg',
    visibility: 'Public',
    requireCheckIn: true,
    checkInStartTime: localTime(now() + 50 * MINUTE),
    checkInEndTime: localTime(now() + 70 * MINUTE),
    checkInRadius: 500,
    ...changes,
  })

/**
 * Submits and moves the clock by a minute, after which the activity is approved and open for
 * registration.
 */
async function publish() {
  const { data } = await submit()
  await server.advance(MINUTE)
  return data.id as number
}

it('filters the list by status, category and start', async () => {
  const between = (from: number, to: number) =>
    `StartTimeFrom=${new Date(from).toISOString()}&StartTimeTo=${new Date(to).toISOString()}`
  expect(await listed('')).toHaveLength(10)
  expect(await listed('Status=Ongoing')).toEqual([4, 3])
  expect(await listed('Status=Finished')).toEqual([9])
  expect(await listed('Status=Approved&CategoryId=11&sortDesc=true')).toEqual([1, 6])
  expect(await listed(between(now() + 10 * DAY, now() + 30 * DAY))).toEqual([8])
})

it('shows a submitted activity to others only once it is approved, and a draft never', async () => {
  // The submission asks for its own approval, and the checks below show that this has no effect.
  const { id } = (await submit({ autoApprove: true })).data
  // A draft may lack the title and picture that a submission needs.
  const draft = (await submit({ status: 0, title: '', coverImg: '' })).data.id
  expect(await listed('Status=Pending')).toEqual([])
  expect(await listed('Status=Pending', TEACHER)).toContain(id)
  expect((await detail(id)).code).toBe(202)
  const found = async () =>
    (await server.post('/ListData', STUDENT, { category: 'activities', text: '合唱团' })).data.list
  expect(await found()).toEqual([])
  expect((await register(id, TEACHER)).message).toBe('活动尚未通过审核')

  await server.advance(MINUTE)
  expect(await listed('')).toContain(id)
  expect(await found()).toMatchObject([{ Id: id, Status: 1 }])
  expect(await detail(id)).toMatchObject({ id, title: '合唱排练', status: 'Enrolling' })
  expect((await detail(draft)).code).toBe(202)
})

it('sends the beginning of a long description in lists, and all of it with the activity', async () => {
  // Two characters 20,000 times make 40,000, far above the 2,000 allowed for the whole list reply.
  const description = '合唱'.repeat(20_000)
  const { id } = (await submit({ description, content: description })).data
  await server.advance(MINUTE)
  // Injected directly because the length of the raw body is measured.
  const { body } = await server.app.inject({
    url: '/api/HuoDong/public?sort=latest&PageSize=1',
    headers: { authorization: beginSession(STUDENT) },
  })
  expect(JSON.parse(body).data.items).toMatchObject([{ id, description: expect.stringMatching(/^合唱/) }])
  expect(body.length).toBeLessThan(2000)
  expect(await detail(id)).toMatchObject({ description, content: description })
})

it.each([
  [{ title: '  ' }, '请输入活动标题'],
  [{ coverImg: '@elsewhere.example/a.png' }, 'coverImg|文件地址'],
  [{ startTime: '2030-13-45 10:00' }, '时间格式不正确'],
  [{ maxEnrollment: -1 }, '活动人数'],
  [{ endTime: '2020-01-01 10:00' }, '结束时间'],
  [{ enrollmentEndTime: '2020-01-01 10:00' }, '报名截止时间已过'],
])('refuses the submission %o', async (changes, message) => {
  // The expected text is used as a pattern, so `coverImg|文件地址` accepts either of the two.
  expect((await submit(changes)).message).toMatch(new RegExp(message))
})

it('fills ten places with ten of fifty who sign up at once, and the next when one cancels the account', async () => {
  const id = await publish()
  // Gives the numbers 13700000000 to 13700000049, all different.
  const users = Array.from({ length: 50 }, (_, index) => registerAccount(String(13_700_000_000 + index)).userCode)
  // `Promise.all` keeps the order, so a reply and its user share an index.
  const replies = await Promise.all(users.map((user) => register(id, user)))
  expect(replies.filter(({ code }) => code === 200)).toHaveLength(10)
  expect(replies.filter(({ message }) => message === '名额已满')).toHaveLength(40)
  // Cancels the last account that got a place. The first one that was refused then takes it.
  cancelAccount(users[replies.findLastIndex(({ code }) => code === 200)]!)
  const refused = users[replies.findIndex(({ code }) => code !== 200)]
  expect((await register(id, refused)).code).toBe(200)

  // Now the first successful user withdraws, a different one from the cancelled account, and the
  // student moves up. Registering twice succeeds but counts once, so the total stays at ten.
  await register(id, users[replies.findIndex(({ code }) => code === 200)], '?isDelete=true')
  expect((await register(id)).code).toBe(200)
  expect((await register(id)).code).toBe(200)
  expect((await detail(id)).enrollCount).toBe(10)
})

it('checks in by registration, window, code and distance', async () => {
  const id = await publish()
  const { checkInCode } = await detail(id)
  const checkIn = async (changes: object = {}) =>
    (await server.post(`/api/HuoDong/${id}/check-in`, STUDENT, { checkInCode, ...venue, ...changes })).message

  // Check-in is not open yet either, so this message shows that registration is checked first.
  expect(await checkIn()).toBe('请先报名该活动')
  await register(id)
  expect(await checkIn()).toBe('签到尚未开始')
  // About 76 minutes after submitting, past the end at 70. Going back 10 leads to minute 66:
  // check-in is open, while the activity has begun and registration is closed.
  await server.advance(75 * MINUTE)
  expect(await checkIn()).toBe('签到已结束')
  await server.advance(-10 * MINUTE)
  expect((await register(id, TEACHER)).message).toBe('报名已截止')
  expect((await register(id, STUDENT, '?isDelete=true')).message).toBe('活动已开始，无法取消报名')
  expect(await checkIn({ checkInCode: '0' })).toBe('签到码不正确')
  // 0.005 degrees of latitude are about 556 metres, outside the radius of 500; the 0.004 below are
  // about 445 and pass.
  expect(await checkIn({ latitude: 30.505 })).toContain('不在签到范围内')
  await checkIn({ latitude: 30.504 })
  expect((await detail(id)).registrationStatus).toBe('Attended')
})

it('fetches articles from the article host only, within the size limit', async () => {
  const paths: string[] = []
  const host = createServer(({ url = '' }, reply) => {
    paths.push(url)
    // `port` is declared further down, which works because this runs only when a request arrives.
    const location = { '/moved': '/article', '/away': `http://localhost:${port}/secret` }[url]
    reply.writeHead(location ? 302 : 200, location ? { location } : {})
    reply.end(url === '/huge' ? 'x'.repeat(6 * 1024 ** 2) : '正文')
  }).listen(0, '127.0.0.1')
  // Port 0 lets the system choose a port, which `address()` knows only once the server is
  // listening.
  await once(host, 'listening')
  const { port } = host.address() as AddressInfo
  const origin = `http://127.0.0.1:${port}`
  vi.stubEnv('VITE_ARTICLE_ORIGIN', origin)
  // Runs even if an expectation fails. Connections kept alive would otherwise hold the host open.
  onTestFinished(() => {
    vi.unstubAllEnvs()
    host.close()
    host.closeAllConnections()
  })
  const article = (url: string) => server.post('/api/HuoDong/article', STUDENT, { url })

  expect((await article(`${origin}/moved`)).data).toBe('正文')
  // The host speaks plain HTTP, so this can only succeed if the request goes to the configured
  // origin.
  expect((await article(`https://127.0.0.1:${port}/article`)).data).toBe('正文')
  // A redirect must not lead to another host name, even with the same port.
  expect((await article(`${origin}/away`)).code).toBe(202)
  // The allowed origin appears only in the query, which must not count.
  expect((await article(`http://localhost:${port}/secret?${origin}`)).code).toBe(202)
  expect((await article(`${origin}/huge`)).message).toBe('文章太大，无法导入')
  // The refusals alone would not show whether a request was sent; the recorded paths do.
  expect(paths).not.toContainEqual(expect.stringContaining('secret'))
})
