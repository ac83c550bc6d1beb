/*
 * Plays guessers and honest users against the limits on codes and passwords, and counts how many
 * replies carry a given message. The helpers send requests from chosen loopback addresses, so a
 * test decides whether its tries share an address, a receiver, an account or a browser. Each test
 * starts with a server of its own, and the expected numbers are the limits set in codes.ts and
 * passwordAttempts.ts.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { accountOf, registerAccount, updateAccount } from '../../kernel/accounts'
import { MINUTE } from '../../kernel/clock'
import { testServer } from '../../kernel/testServer'
import { lastCode } from './codes'
import { STUDENT, TEACHER } from './demoAccounts'
import { testBrowser } from './testBrowser'

vi.setConfig({ testTimeout: 60_000 })

const phone = '13800000101'
const email = 'tang@school.example'
const mustWait = /请\d+分钟后再试$/
let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => {
  // sendCode logs each code, and some tests send more than a thousand.
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  server = await testServer()
})

/**
 * Each call makes another test browser. A test that needs the same browser again has to keep the
 * result, as those with an owner do.
 */
const from = (host: number, userCode?: string) => testBrowser(server.app, { address: `127.0.0.${host}`, userCode })
/**
 * Starts the requests together without waiting for one another, so the limits are also tested
 * against tries that overlap.
 */
const repeat = <Result>(times: number, act: (turn: number) => Promise<Result>) =>
  Promise.all(Array.from({ length: times }, (_item, turn) => act(turn)))
const countOf = (replies: { message: string }[], message: string) =>
  replies.filter((reply) => reply.message === message).length

const send = (host: number, phoneNumber = phone) => from(host).post('/user/sendPhoneCode', { phoneNumber })
const enter = (host: number, code: string, phoneNumber = phone) =>
  from(host).post('/user/phoneRegister', { phoneNumber, code })
const signIn = (host: number, userCode: string, password: string) =>
  from(host).post('/user/loginPwd', { userCode, password })

test.each([
  ['sendPhoneCode', 'phoneRegister', 'code', phone],
  ['sendArtPhoneCode', 'checkPhoneCode', 'verificationCode', phone],
  ['sendArtPhoneCode', 'cancelAccount', 'verificationCode', phone],
  ['sendEmailCode', 'SetEmail', 'emailCode', email],
])('a code of %s has five tries at %s', async (sendPath, tryPath, field, receiver) => {
  const { post } = from(1, STUDENT)
  const fields = { phoneNumber: phone, email, type: '2' }
  async function enterAfter(wrongTries: number) {
    await post(`/user/${sendPath}`, fields)
    await repeat(wrongTries, () => post(`/user/${tryPath}`, { ...fields, [field]: '000000' }))
    return post(`/user/${tryPath}`, { ...fields, [field]: lastCode(receiver) })
  }
  // After five wrong tries even the right code is refused. The next round sends a new code, which
  // clears that count, and four wrong tries leave room for the right one. The nine wrong tries
  // together stay below the fifteen allowed per receiver.
  expect((await enterAfter(5)).message).toBe('验证码错误次数过多，请重新获取')
  expect((await enterAfter(4)).code).toBe(200)
})

test('codes sent are limited by receiver, by address and by account', async () => {
  // Eight addresses ask for one phone number. They share the receiver's count as strangers, so
  // five get through.
  expect(countOf(await repeat(8, (turn) => send(turn + 1)), '操作成功')).toBe(5)
  expect((await send(9)).message).toMatch(mustWait)
  const school = await repeat(1010, (turn) => send(10, `1391111${turn + 1000}`))
  expect(countOf(school, '操作成功'), 'room for a school of a thousand').toBe(1000)
  // Address and receiver differ on each turn, which leaves the account as the one thing the twelve
  // have in common.
  const mails = await repeat(12, (turn) =>
    from(turn + 20, STUDENT).post('/user/sendEmailCode', { email: `${turn}${email}`, type: '1' }),
  )
  expect(countOf(mails, '操作成功')).toBe(10)
  await server.advance(15 * MINUTE)
  expect((await send(9)).code).toBe(200)
})

test('wrong codes are limited by address, and by receiver across codes', async () => {
  // No code has been sent yet, so these tries count against the address but not against the
  // receiver, who still has all fifteen.
  expect(countOf(await repeat(1010, () => enter(1, '000000')), '验证码错误')).toBe(1000)
  // Three rounds of five use up the receiver's fifteen. Each round needs a new code, since one
  // code stands five wrong tries, and a new address, since the first is spent.
  for (const host of [2, 3, 4]) {
    await send(host)
    expect(countOf(await repeat(5, () => enter(host, '000000')), '验证码错误')).toBe(5)
  }
  await send(5)
  expect((await enter(5, lastCode(phone))).message).toMatch(mustWait)
})

test('successful sign-ins use up no limit, and a code signs in once', async () => {
  // Far more turns than the five codes a receiver may get in 15 minutes: withCode takes each used
  // code off the count again.
  for (let turn = 0; turn < 35; turn++) {
    await send(1)
    expect((await enter(1, lastCode(phone))).code).toBe(200)
  }
  // The last turn used this code up, so it now counts as wrong.
  expect((await enter(1, lastCode(phone))).code).toBe(202)
  expect(countOf(await repeat(12, () => signIn(1, STUDENT, 'art12345')), '操作成功')).toBe(12)
})

test('an account has ten wrong passwords from all addresses at once, which tell nobody its phone number', async () => {
  const guesses = await repeat(16, (turn) => signIn(turn + 1, STUDENT, 'wrong'))
  expect(countOf(guesses, '账号或密码错误')).toBe(10)
  expect((await signIn(99, STUDENT, 'art12345')).message).toMatch(mustWait)
  // The phone number has a count of its own and gets a full ten, although the user code of the
  // same account is already locked.
  const byPhone = await repeat(12, () => signIn(98, phone, 'wrong'))
  expect(countOf(byPhone, '账号或密码错误')).toBe(10)
  expect((await signIn(1, TEACHER, 'art12345')).code).toBe(200)

  const owner = from(99)
  await owner.prove(phone, '3')
  await owner.post('/schoolInfoController/setPassword', { userCode: STUDENT, newPassword: 'abcd1234' })
  // Both names must work from an address that is a stranger's, because forgetWrongPasswords clears
  // a count for each name.
  for (const name of [STUDENT, phone])
    expect((await signIn(97, name, 'abcd1234')).code, 'a recovery lifts the limit').toBe(200)
})

test('a browser that has signed in before works on while strangers behind its address attack the account', async () => {
  const [owner, victim] = [from(1), { userCode: STUDENT, password: 'art12345' }]
  // This sign-in is what makes the browser the student's own; from here on its tries are counted
  // apart from those of strangers.
  expect((await owner.post('/user/loginPwd', victim)).code).toBe(200)

  await repeat(12, () => signIn(1, STUDENT, 'wrong'))
  expect((await signIn(1, STUDENT, victim.password)).message, 'a new browser').toMatch(mustWait)
  expect((await owner.post('/user/loginPwd', victim)).code).toBe(200)

  // Fifteen wrong codes exhaust what strangers may try for this receiver, and the sends after them
  // exhaust the five codes they may ask for.
  for (let round = 0; round < 3; round++) {
    await send(1)
    await repeat(5, () => enter(1, '000000'))
  }
  await repeat(5, () => send(1))
  expect((await send(1)).message).toMatch(mustWait)
  expect((await owner.post('/user/sendPhoneCode', { phoneNumber: phone })).code).toBe(200)
  const code = lastCode(phone)
  // The owner's code is kept under a key that contains the browser, so these guesses neither find
  // it nor use up its five tries.
  await repeat(5, () => enter(1, '000000'))
  expect((await owner.post('/user/phoneRegister', { phoneNumber: phone, code })).code).toBe(200)

  const guesses = await repeat(12, () => owner.post('/user/loginPwd', { ...victim, password: 'wrong' }))
  expect(countOf(guesses, '账号或密码错误'), 'whoever holds the phone').toBe(10)
})

/** As many new accounts, some of which have the student's password. */
function enrol(count: number, hasPassword = (_place: number) => false) {
  // Copying the stored hash gives the new accounts the same password without hashing it again for
  // each. The others get an empty hash, which no password matches.
  const { passwordHash } = accountOf(STUDENT)!
  return Array.from({ length: count }, (_item, place) => {
    const { userCode } = registerAccount('')
    return updateAccount(userCode, { passwordHash: hasPassword(place) ? passwordHash : '' }).userCode
  })
}

test('one password is tried on few accounts, and the moment of the refusal names none of them', async () => {
  const victims = enrol(60)
  const tries = await Promise.all(
    ['12345678', 'password', 'art12345', 'iloveyou', 'qwertyui', 'abcd1234'].map(async (password) => {
      // Each account sees a password once, so its own count ends at six, below ten. What stops the
      // tries is the count kept for one password from one address.
      const replies = await Promise.all(victims.map((userCode) => signIn(1, userCode, password)))
      return countOf(replies, '账号或密码错误')
    }),
  )
  // A try adds one at most, and the tenth added still gets the ordinary reply, so there can't be
  // fewer than ten. As about half the tries are counted, some twenty is usual.
  expect(Math.min(...tries)).toBeGreaterThanOrEqual(10)
  expect(Math.max(...tries)).toBeLessThan(60)
  // The lot decides which tries count, so the passwords are stopped at different places. A fixed
  // cut-off would give six equal numbers.
  expect(new Set(tries).size).toBeGreaterThan(1)
  // Even the right password is refused here, since the count is checked before the hash. It
  // belongs to address and password together, so the second address is free.
  expect((await signIn(1, STUDENT, 'art12345')).message).toBe('该密码多次有误，请核对或用手机号登录')
  expect((await signIn(2, STUDENT, 'art12345')).code).toBe(200)
})

test('a school whose accounts share a first password signs in behind one address, whatever is mistyped', async () => {
  // These names belong to no account, so they are never weighed against the shared password.
  const typos = await repeat(60, (turn) => signIn(1, `9${turn}`, 'art12345'))
  expect(countOf(typos, '账号或密码错误')).toBe(60)
  const [forgetful] = enrol(1)
  // Ten tries on one account add one at most to the password's count, since an account is weighed
  // once a day.
  expect(countOf(await repeat(10, () => signIn(1, forgetful!, 'art12345')), '账号或密码错误')).toBe(10)
  // Every fifth has another password by now, and tries the first one.
  const school = enrol(150, (place) => place % 5 > 0)
  // Of the 150 accounts, 30 fail and 120 succeed. Right tries that the lot picks subtract from the
  // count, which keeps the whole school below the limit.
  const replies = await Promise.all(school.map((userCode) => signIn(1, userCode, 'art12345')))
  expect(countOf(replies, '操作成功')).toBe(120)
  expect(countOf(replies, '账号或密码错误')).toBe(30)
})

test('changing a password has ten tries', async () => {
  const { post } = from(2, STUDENT)
  const changes = await repeat(12, () =>
    post('/schoolInfoController/changerPassword', { password: 'wrong', newPassword: 'abcd1234' }),
  )
  expect(countOf(changes, '原密码错误')).toBe(10)
})
