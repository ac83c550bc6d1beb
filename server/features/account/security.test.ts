/*
 * Drives the account endpoints with several simulated browsers and compares reply codes and
 * messages. A browser earns the right to a change by asking for a code and checking it, for a
 * purpose named by a digit; the tests then try that right from the same browser, from others and a
 * second time. Code 200 means done, 202 a refusal and 401 an ended session. The steps within a
 * test build on each other, so their order matters.
 */
import { beforeEach, expect, test } from 'vitest'
import { HOUR, MINUTE } from '../../kernel/clock'
import { testServer } from '../../kernel/testServer'
import { countFans, countFollowing } from '../follows/graph'
import { lastCode } from './codes'
import { STUDENT, TEACHER } from './demoAccounts'
import { testBrowser, type TestBrowser } from './testBrowser'

const phone = '13800000101'
const newPhone = '13911110000'
let server: Awaited<ReturnType<typeof testServer>>
// `void` makes the hook resolve to undefined, because Vitest would call a returned function as a
// cleanup.
beforeEach(async () => void (server = await testServer()))

const browser = (userCode?: string) => testBrowser(server.app, { userCode })
/**
 * The account named is STUDENT whoever posts, so with the same password a different result comes
 * from the client's session and proofs.
 */
const setPassword = async ({ post }: TestBrowser, newPassword = 'abcd1234') =>
  (await post('/schoolInfoController/setPassword', { userCode: STUDENT, newPassword })).code
/**
 * Signs in from a new browser each time, so no earlier cookie or session takes part.
 */
const signIn = async (password: string) => (await browser().post('/user/loginPwd', { userCode: phone, password })).code
const sessionStates = (...browsers: TestBrowser[]) =>
  Promise.all(browsers.map(async ({ post }) => (await post('/schoolInfoController/getMySet')).code))

test('a recovery belongs to the browser that entered the code, counts once and ends all sessions', async () => {
  const [owner, stranger, thief] = [browser(), browser(), browser(STUDENT)]
  const find = ({ post }: TestBrowser) =>
    post('/userSocialInfoController/getOtherUserSocialInfoTwo', { otherUserCode: phone })
  await owner.prove(phone, '1')
  expect([await setPassword(owner), (await find(owner)).code], 'another purpose').toEqual([202, 202])

  await owner.prove(phone, '3')
  expect((await stranger.check(phone, '3')).code).toBe(202)
  // The thief's session belongs to the account, but the account already has a password, so without
  // a proof the session is not enough.
  expect([(await find(stranger)).code, await setPassword(stranger), await setPassword(thief)]).toEqual([202, 202, 202])
  expect((await find(owner)).data.auserCode).toBe(STUDENT)
  // Five characters are below the minimum of six, which is checked before the proof is taken.
  expect(await setPassword(owner, 'short'), 'a refusal keeps the proof').toBe(202)
  // Both requests can find the proof and then wait for their hash; the one that stores second
  // finds the account changed. Sorting makes it irrelevant which one wins.
  expect((await Promise.all([setPassword(owner), setPassword(owner)])).sort()).toEqual([200, 202])
  expect([(await owner.check(phone, '3')).code, await setPassword(owner)]).toEqual([202, 202])
  expect([await signIn('abcd1234'), ...(await sessionStates(thief))]).toEqual([200, 401])
})

test('codes and proofs expire, and scripts cannot read the cookie', async () => {
  const owner = browser()
  // Purpose 3 is checked while the code for purpose 1 is only sent, so one jump of the clock
  // covers both a proof and an unused code.
  await owner.prove(phone, '3')
  await owner.post('/user/sendArtPhoneCode', { phoneNumber: phone, type: '1' })
  await owner.post('/test/clock', { advance: HOUR })
  expect([await setPassword(owner), (await owner.check(phone, '1')).code]).toEqual([202, 202])
  const { cookies } = await server.app.inject({ method: 'POST', url: '/standIn/wechat/phoneGrant' })
  // `toMatchObject` also compares the length of arrays, so the reply must set exactly one cookie.
  expect(cookies).toMatchObject([{ httpOnly: true, sameSite: 'Strict' }])
})

test('a session alone sets only a first password; a change ends the other sessions', async () => {
  const [owner, second] = [browser(STUDENT), browser(STUDENT)]
  await owner.post('/test/set', { userCode: STUDENT, password: '' })
  // Awaited from left to right: the teacher is refused, the owner sets a first password without a
  // proof, and the next attempt finds a password and would need one.
  expect([await setPassword(browser(TEACHER)), await setPassword(owner), await setPassword(owner)]).toEqual([
    202, 200, 202,
  ])
  expect(await sessionStates(owner, second)).toEqual([200, 200])

  await owner.prove(phone, '1')
  expect(await setPassword(owner, 'efgh5678')).toBe(200)
  expect(await sessionStates(owner, second)).toEqual([200, 401])

  const third = browser(STUDENT)
  await owner.post('/schoolInfoController/changerPassword', { password: 'efgh5678', newPassword: 'ijkl9012' })
  expect([await signIn('ijkl9012'), ...(await sessionStates(owner, third))]).toEqual([200, 200, 401])
})

test('a number changes to a free one, once in 30 days, in the browser that proved both', async () => {
  const [owner, second] = [browser(STUDENT), browser(STUDENT)]
  const change = ({ post }: TestBrowser, phoneNumber = newPhone) =>
    post('/schoolInfoController/changePhone', { phoneNumber })
  await owner.prove(newPhone, '5')
  expect((await change(owner)).code).toBe(202)
  await owner.prove(phone, '4')
  expect((await owner.prove('13800001001', '5')).message).toBe('该手机号已绑定其他账号')
  expect((await owner.prove(phone, '5')).message).toBe('您的账号已绑定该手机号')
  // The first request gets past the proof of the old number before it is refused, yet the next
  // change succeeds: a refusal has to leave that proof usable.
  expect([(await change(owner, '13800001001')).code, (await change(second)).code]).toEqual([202, 202])
  expect((await change(owner)).code).toBe(200)
  expect((await owner.post('/schoolInfoController/getMySet')).data).toMatchObject({ phoneNumber: newPhone })
  expect(await sessionStates(second)).toEqual([401])

  await owner.prove(newPhone, '4')
  await owner.prove(phone, '5')
  expect((await change(owner, phone)).message).toBe('距离上次换绑未满30天')
})

test('nobody finds out for many numbers whether they have an account', async () => {
  const { post } = browser(STUDENT)
  const ask = async (phoneNumber: string) => (await post('/user/sendArtPhoneCode', { phoneNumber, type: '5' })).message
  // Each answer that the number is taken counts. After 20 within the hour, a taken and a free
  // number get the same refusal.
  for (let turn = 0; turn < 20; turn++) expect(await ask('13800001001')).toBe('该手机号已绑定其他账号')
  expect(await ask('13800001001')).toBe(await ask(newPhone))
})

test('a cancelled account is gone: its session, its password, its number, its posts and its follows', async () => {
  const owner = browser(STUDENT)
  const cancel = async ({ post }: TestBrowser) =>
    (await post('/user/cancelAccount', { phoneNumber: phone, verificationCode: lastCode(phone) })).code
  expect((await owner.prove('13800001001', '2')).code).toBe(202)
  await owner.prove(phone, '2')
  // A code can be checked again while its proof is not taken; the cancellation below sends it once
  // more.
  expect((await owner.check(phone, '2')).code, 'after the dialog was called off').toBe(200)
  expect([await cancel(browser(STUDENT)), await cancel(owner)]).toEqual([202, 200])
  expect([...(await sessionStates(owner)), await signIn('art12345')]).toEqual([401, 202])
  const { data: posts } = await server.post('/Publish/ListPublish', TEACHER, { type: 'me', userCode: STUDENT })
  expect([posts.TotalRows, countFollowing(STUDENT), countFans(STUDENT)]).toEqual([0, 0, 0])
})

test('a real name needs two pictures and is decided by a review', async () => {
  const { post } = browser(STUDENT)
  const picture = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const submit = (national: string) =>
    post('/api/CertifiedController/realNameAuthenticate', {
      name: '林晓棠',
      idCardNub: '42010220080512002x',
      idcardImg: { portrait: picture, national },
    })
  const state = async () => (await post('/schoolInfoController/getMySet')).data.realNameCheck
  // This is valid Base64 and the only field that differs from the accepted submissions, so the
  // refusal is about its content.
  expect((await submit(btoa('<svg onload="alert(1)"/>'))).code).toBe(202)
  // String keys keep their order, so the refusal comes first and the second round shows that a
  // refused name can be submitted again.
  for (const [outcome, expected] of Object.entries({ refuse: '-1', approve: '1' })) {
    // Holding the review keeps the state at '0' long enough to be seen before the outcome is set.
    await post('/test/reviews', { outcome: 'hold' })
    expect([(await submit(picture)).code, await state()]).toEqual([200, '0'])
    await post('/test/reviews', { outcome })
    await post('/test/clock', { advance: MINUTE })
    expect(await state()).toBe(expected)
  }
})
