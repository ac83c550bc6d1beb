/*
 * Checks the request helpers with the network call replaced by a mock, while session, storage and
 * feedback run as they are. Replies are queued on `send` and used up one per request, so a reply
 * is queued before the request that takes it. The tests then look at stored tokens, the toast or
 * what was handed to `send`. Time is faked, and delays pass only when a test advances them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback, showToast } from '@/shell/feedback'
import { NetworkFailure, request } from '@/shell/network'
import { startPages, topPage } from '@/shell/pageStack'
import { getStorage, setStorage } from '@/shell/storage'
import { REPEATED_WITHIN } from '@contract/attempts'
import { createAttempt } from './attempt'
import { $concurrent } from './concurrent'
import { $cheeseApi, $post, $submitForm, sendRequest, setAppBackground, showRequestError } from './request'
import { beginSession, suspendSession } from './session'
import { holdSession } from './sessionEnd'
import { wait } from './wait'

vi.mock(import('@/shell/network'), async (original) => ({ ...(await original()), request: vi.fn() }))

const send = vi.mocked(request)
const reply = (data: object, statusCode = 200) => send.mockResolvedValueOnce({ statusCode, data })
const signIn = (userCode: string) => beginSession({ userCode, schoolList: [] }, `token-${userCode}`)

// Module state such as the session number outlives a test, so storage is emptied first and a fresh
// session begun; `mockReset` also drops replies left in the queue.
beforeEach(() => {
  localStorage.clear()
  feedback.toast = undefined
  send.mockReset()
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  vi.useFakeTimers()
  signIn('1')
})

test('a reply may renew the token and its copy; 202 is returned to the caller; 201 rejects', async () => {
  reply({ code: 200, token: 'new', data: 1 })
  expect((await $post('/mangerTool/myIdentity'))?.data).toBe(1)
  expect([getStorage('Authorization'), getStorage('token')]).toEqual(['new', 'new'])
  reply({ code: 202, message: '稍后' })
  expect((await $post('/mangerTool/myIdentity'))?.message).toBe('稍后')
  reply({ code: 201, message: '不行' })
  await expect($post('/mangerTool/myIdentity')).rejects.toMatchObject({ code: 201, message: '不行' })
})

test('401 ends the session, by status or by code', async () => {
  startPages(
    () => 'pages/recommend/recommend',
    () => true,
  )
  setStorage('first_flag', true)
  // The status outranks the body: `code: 200` with a token would otherwise renew the session with
  // it.
  reply({ code: 200, token: 'stolen' }, 401)
  expect(await $post('/mangerTool/myIdentity')).toBeUndefined()
  expect(getStorage('Authorization')).toBeUndefined()
  expect(getStorage('first_flag')).toBe(true)
  await vi.runAllTimersAsync()
  expect(topPage.value?.route).toBe('pages/login/login')
})

test.each([
  ['an expired', { code: 401 }],
  ['a renewed', { code: 200, token: 'new' }],
])('%s token of another account leaves the session alone', async (_, body) => {
  reply(body)
  // An `Authorization` header of its own marks the request as one for another token, so its reply
  // skips both renewal and sign-out and goes back to the caller.
  const header = { Authorization: 'token-2' }
  expect(await sendRequest({ url: '/user/tokenLogin', header })).toMatchObject(body)
  expect(getStorage('Authorization')).toBe('token-1')
})

test.each([
  ['a slow 401', { code: 401 }],
  ['a slow token', { code: 200, token: 'old' }],
  ['a slow refusal', { code: 201, message: 'x' }],
])('%s of the former session changes nothing', async (_, body) => {
  let arrive = (_reply: { statusCode: number; data: object }) => {}
  send.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  const late = $post('/mangerTool/myIdentity')
  // Both calls raise the session number, so the request started under an older one resolves to
  // undefined before its code is looked at; even the 201 does not reject.
  suspendSession()
  signIn('2')
  arrive({ statusCode: 200, data: body })
  expect(await late).toBeUndefined()
  expect(getStorage('Authorization')).toBe('token-2')
  expect(getStorage('loginIput')).toBe('2')
})

// `sent` is the token stored when the request leaves, `current` the one another window leaves
// behind. Without a current token only the token is dropped, and `loginIput` remains, which a full
// sign-out would remove. With `token-2`, the difference from `sent` lets the 401 pass without
// effect.
test.each([
  ['has put the token away to add an account', undefined, undefined],
  ['puts it away meanwhile', 'token-1', undefined],
  ['signs in meanwhile', undefined, 'token-2'],
  ['signs in anew meanwhile', 'token-1', 'token-2'],
])('a 401 ends no session when another window %s', async (_, sent, current) => {
  setStorage('Authorization', sent)
  send.mockImplementationOnce(async () => {
    setStorage('Authorization', current)
    return { statusCode: 401, data: {} }
  })
  await $post('/mangerTool/myIdentity')
  expect([getStorage('Authorization'), getStorage('loginIput')]).toEqual([current, '1'])
})

test('a 401 that waits for the end of a recording ends no session that has begun meanwhile', async () => {
  const release = holdSession()
  send.mockResolvedValueOnce({ statusCode: 401, data: {} })
  await $post('/mangerTool/myIdentity')
  // The sign-out waits with `token-1` remembered from the 401. Releasing runs it after a delay,
  // when it finds `token-2` stored and does nothing.
  setStorage('Authorization', 'token-2')
  release()
  vi.runAllTimers()
  expect([getStorage('Authorization'), getStorage('loginIput')]).toEqual(['token-2', '1'])
})

test('a press after a lost answer repeats the attempt, for some minutes; any other begins a new one', async () => {
  const attempt = createAttempt()
  const lose = () => send.mockRejectedValueOnce(new NetworkFailure('request:fail timeout'))
  const press = () => attempt.run(() => $post('/api/Member/redeem', { code: 'TOLVAR' }, attempt)).catch(() => undefined)
  const keyAfter = async (prepare: () => unknown) => {
    await prepare()
    await press()
    return send.mock.lastCall![0].header?.['Idempotency-Key']
  }
  const answer = () => reply({ code: 200 })

  const lost = await keyAfter(lose)
  // A 502 does not tell whether the endpoint did its work, so it counts as a lost answer and keeps
  // the key.
  const breakGateway = () => send.mockResolvedValueOnce({ statusCode: 502, data: '<html>' })
  expect([await keyAfter(breakGateway), await keyAfter(lose), await keyAfter(answer)]).toEqual([lost, lost, lost])
  const afterAnswer = await keyAfter(lose)
  attempt.end()
  const afterEnd = await keyAfter(lose)
  // The phone's clock is turned back.
  vi.setSystemTime(Date.now() - 10 * REPEATED_WITHIN)
  // One millisecond inside the limit the key is still repeated, although the clock went back. Two
  // more make `REPEATED_WITHIN + 1` since the press that began the attempt: the repetition in
  // between has not extended it.
  await vi.advanceTimersByTimeAsync(REPEATED_WITHIN - 1)
  expect(await keyAfter(lose)).toBe(afterEnd)
  await vi.advanceTimersByTimeAsync(2)
  expect(new Set([lost, afterAnswer, afterEnd, await keyAfter(answer)]).size).toBe(4)
})

test('a request whose connection breaks goes out once more, and stays with whoever pressed', async () => {
  const attempt = createAttempt()
  // The second account signs in while the first sending is under way. The session headers are read
  // once, before it, so the repetition carries `token-1` and the same key.
  send.mockImplementationOnce(async () => {
    signIn('2')
    throw new NetworkFailure('request:fail', -1)
  })
  reply({ code: 200 })
  await attempt.run(() => $post('/api/Member/redeem', { code: 'TOLVAR' }, attempt))
  const [first, second] = send.mock.calls.map(([{ header }]) => header!)
  expect(second).toEqual(first)
  expect(second!.Authorization).toBe('token-1')
})

test('what a press loses after the end of its attempt is no matter of the next one', async () => {
  const attempt = createAttempt()
  const press = () => attempt.run(() => $post('/api/Member/redeem', { code: 'TOLVAR' }, attempt)).catch(() => undefined)
  // This press fails at 1000 ms, when its attempt has ended and the second press is under way, to
  // be answered at 2000 ms. The late failure must not leave its key to the third press, hence
  // three distinct keys.
  send.mockImplementationOnce(() => wait(1000).then(() => Promise.reject(new NetworkFailure('request:fail timeout'))))
  void press()
  attempt.end()
  send.mockImplementationOnce(() => wait(2000).then(() => ({ statusCode: 200, data: { code: 200 } })))
  void press()
  await vi.advanceTimersByTimeAsync(2000)
  reply({ code: 200 })
  await press()
  const keys = send.mock.calls.map(([{ header }]) => header!['Idempotency-Key'])
  expect(new Set(keys).size).toBe(3)
})

test('of two failures half a second apart only the second shows, a second later, for three', async () => {
  showRequestError({ message: '第一' })
  await vi.advanceTimersByTimeAsync(500)
  showRequestError(new NetworkFailure('request:fail timeout'))
  // The second failure restarts the delay: it comes at 500 ms and shows at 1500 ms, so 999 ms
  // after it there is still nothing.
  await vi.advanceTimersByTimeAsync(999)
  expect(feedback.toast).toBeUndefined()
  await vi.advanceTimersByTimeAsync(1)
  expect(feedback.toast).toMatchObject({ text: '请求超时，请重试' })
  await vi.advanceTimersByTimeAsync(3000)
  expect(feedback.toast).toBeUndefined()

  setAppBackground(true)
  showRequestError({ code: 500 })
  await vi.advanceTimersByTimeAsync(2000)
  expect(feedback.toast).toBeUndefined()
  // The flag is module state and would outlast this test.
  setAppBackground(false)
})

test('the late toast of a failure replaces its caller’s, but not a newer one', async () => {
  showRequestError({ message: '原密码错误' })
  showToast('修改失败')
  await vi.advanceTimersByTimeAsync(1000)
  expect(feedback.toast?.text).toBe('原密码错误')

  showRequestError({ message: '原密码错误' })
  await vi.advanceTimersByTimeAsync(500)
  // Shown half a second after the failure, this one stays; the toast above came in the same moment
  // as its failure and gave way.
  showToast('密码修改成功')
  await vi.advanceTimersByTimeAsync(1000)
  expect(feedback.toast?.text).toBe('密码修改成功')
})

test('form fields are encoded in the query; guests may call only the allowed paths', async () => {
  reply({ code: 200 })
  await $submitForm('/queryExaminationUserMsg', { type: '音 乐', size: 2 })
  expect(send.mock.lastCall![0].url).toMatch(/\/queryExaminationUserMsg\?type=%E9%9F%B3%20%E4%B9%90&size=2$/)
  setStorage('tourist', true)
  // This path is not on the guests' list, so nothing is sent; the two calls counted below are the
  // form and the sign-in.
  expect(await $cheeseApi({ url: '/user/getMyEmail' })).toBeUndefined()
  reply({ code: 200, data: 1 })
  expect((await $cheeseApi({ url: '/user/loginPwd', query: { userCode: '1', password: '' } }))?.data).toBe(1)
  expect(send).toHaveBeenCalledTimes(2)
})

test('concurrent requests start together, and their replies keep the order of the requests', async () => {
  let arrive = (_reply: { statusCode: number; data: object }) => {}
  send.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  reply({ code: 200, data: [] })
  const replies = $concurrent([
    { type: 'form', url: '/systemInfo/GetSpecialInfo', data: { specialID: 1 } },
    { type: 'get', url: '/systemInfo/GetIconList' },
  ])
  // Checked while the first reply is still open: the second request has gone out without waiting
  // for it.
  expect(send.mock.calls.map(([{ method, url }]) => `${method} ${url.split('/').at(-1)}`)).toEqual([
    'POST GetSpecialInfo?specialID=1',
    'GET GetIconList',
  ])
  arrive({ statusCode: 200, data: { code: 200, data: [{ value: '合唱' }] } })
  const [branches, icons] = await replies
  expect([branches?.data[0]?.value, icons?.data]).toEqual(['合唱', []])
})
