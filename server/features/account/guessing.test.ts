import { beforeEach, expect, test, vi } from 'vitest'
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
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  server = await testServer()
})

const from = (host: number, userCode?: string) => testBrowser(server.app, { address: `127.0.0.${host}`, userCode })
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
  expect((await enterAfter(5)).message).toBe('验证码错误次数过多，请重新获取')
  expect((await enterAfter(4)).code).toBe(200)
})

test('codes sent are limited by receiver, by address and by account', async () => {
  expect(countOf(await repeat(8, (turn) => send(turn + 1)), '操作成功')).toBe(5)
  expect((await send(9)).message).toMatch(mustWait)
  expect(countOf(await repeat(40, (turn) => send(10, `139111100${turn + 10}`)), '操作成功')).toBe(30)
  const mails = await repeat(12, (turn) =>
    from(turn + 20, STUDENT).post('/user/sendEmailCode', { email: `${turn}${email}`, type: '1' }),
  )
  expect(countOf(mails, '操作成功')).toBe(10)
  await server.advance(15 * MINUTE)
  expect((await send(10)).code).toBe(200)
})

test('wrong codes are limited by address, and by receiver across codes', async () => {
  expect(countOf(await repeat(60, () => enter(1, '000000')), '验证码错误')).toBe(50)
  for (const host of [2, 3, 4]) {
    await send(host)
    expect(countOf(await repeat(5, () => enter(host, '000000')), '验证码错误')).toBe(5)
  }
  await send(5)
  expect((await enter(5, lastCode(phone))).message).toMatch(mustWait)
})

test('successful sign-ins use up no limit, and a code signs in once', async () => {
  for (let turn = 0; turn < 35; turn++) {
    await send(1)
    expect((await enter(1, lastCode(phone))).code).toBe(200)
  }
  expect((await enter(1, lastCode(phone))).code).toBe(202)
  expect(countOf(await repeat(12, () => signIn(1, STUDENT, 'art12345')), '操作成功')).toBe(12)
})

test('an account has ten wrong passwords, from all addresses at once and under both of its names', async () => {
  const guesses = await repeat(16, (turn) => signIn(turn + 1, turn % 2 ? STUDENT : phone, 'wrong'))
  expect(countOf(guesses, '账号或密码错误')).toBe(10)
  expect((await signIn(99, STUDENT, 'art12345')).message).toMatch(mustWait)
  expect((await signIn(1, TEACHER, 'art12345')).code).toBe(200)

  const owner = from(99)
  await owner.prove(phone, '3')
  await owner.post('/schoolInfoController/setPassword', { userCode: STUDENT, newPassword: 'abcd1234' })
  expect((await signIn(99, STUDENT, 'abcd1234')).code, 'a recovery lifts the limit').toBe(200)
})

test('wrong passwords are limited by address, and when changing the password', async () => {
  expect(countOf(await repeat(200, (turn) => signIn(1, `9${turn}`, 'wrong')), '账号或密码错误')).toBe(50)
  const { post } = from(2, STUDENT)
  const changes = await repeat(12, () =>
    post('/schoolInfoController/changerPassword', { password: 'wrong', newPassword: 'abcd1234' }),
  )
  expect(countOf(changes, '原密码错误')).toBe(10)
})
