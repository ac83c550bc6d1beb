import { beforeEach, expect, test } from 'vitest'
import { testServer } from '../../kernel/testServer'
import { lastCode } from './smsCodes'

const student = '100101'
const phone = '13800000101'
const newPhone = '13911110000'
let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => (server = await testServer()))

async function prove(phoneNumber: string, type: string, userCode?: string) {
  const sent = await server.post('/user/sendArtPhoneCode', userCode, { phoneNumber, type })
  if (sent.code !== 200) return sent
  return server.post('/user/checkPhoneCode', userCode, { phoneNumber, type, verificationCode: lastCode(phoneNumber) })
}

test('a password is set by its owner only: by session, or by the phone after the code for recovery', async () => {
  const set = (userCode?: string) =>
    server.post('/schoolInfoController/setPassword', userCode, { userCode: student, newPassword: 'abcd1234' })
  expect((await set('101001')).code).toBe(202)
  await prove(phone, '1')
  expect((await set()).code).toBe(202)
  await prove(phone, '3')
  expect((await set()).code).toBe(200)
  expect((await set()).code, 'one check, one password').toBe(202)
  expect((await server.post('/user/loginPwd', undefined, { userCode: student, password: 'abcd1234' })).code).toBe(200)
  expect((await set(student)).code).toBe(200)
})

test('a number changes after both numbers are proved, and only to a free one', async () => {
  const change = (phoneNumber = newPhone) => server.post('/schoolInfoController/changePhone', student, { phoneNumber })
  await prove(newPhone, '5', student)
  expect((await change()).code).toBe(202)
  await prove(phone, '4', student)
  expect((await prove('13800001001', '5', student)).message).toBe('该手机号已绑定其他账号')
  expect((await change('13800001001')).code).toBe(202)
  expect((await change()).code).toBe(200)
  expect((await server.post('/schoolInfoController/getMySet', student)).data).toMatchObject({ phoneNumber: newPhone })
})

test('a cancelled account is gone: its session, its password and its number', async () => {
  const cancel = (phoneNumber: string) =>
    server.post('/user/cancelAccount', student, { phoneNumber, verificationCode: lastCode(phoneNumber) })
  expect((await prove('13800001001', '2', student)).code).toBe(202)
  await prove(phone, '2', student)
  expect((await cancel(phone)).code).toBe(200)
  expect((await server.post('/schoolInfoController/getMySet', student)).code).toBe(401)
  expect((await server.post('/user/loginPwd', undefined, { userCode: phone, password: 'art12345' })).code).toBe(202)
})

test('nobody without a session looks up an account by a number that is not theirs', async () => {
  const find = () =>
    server.post('/userSocialInfoController/getOtherUserSocialInfoTwo', undefined, { otherUserCode: phone })
  expect((await find()).code).toBe(202)
  await prove(phone, '3')
  expect((await find()).data.auserCode).toBe(student)
})
