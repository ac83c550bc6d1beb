import { beforeEach, expect, test } from 'vitest'
import { accountOf, countAccounts, registerAccount } from '../../kernel/accounts'
import { HOUR } from '../../kernel/clock'
import { endSessions } from '../../kernel/sessions'
import { testServer } from '../../kernel/testServer'
import { lastCode } from './codes'
import { STUDENT } from './demoAccounts'
import { testBrowser, type TestBrowser } from './testBrowser'

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => void (server = await testServer()))

const browser = (userCode?: string) => testBrowser(server.app, { userCode })
const authorise = async ({ post }: TestBrowser, account: string) =>
  (await post('/standIn/wechat/authorise', { account })).data.code as string
const phoneGrant = async ({ post }: TestBrowser) => (await post('/standIn/wechat/phoneGrant')).data.code as string
/**
 * Posts from a new browser: the code alone carries the identity.
 */
const signIn = (code: string) => browser().post('/user/wxAppLogin', { code })

async function bindPhone({ post }: TestBrowser, code: string, phoneNumber: string) {
  await post('/user/sendArtPhoneCode', { phoneNumber, type: '1' })
  return post('/user/wxAppForPhone', { code, phoneNumber, verificationCode: lastCode(phoneNumber) })
}

test('an authorisation is issued, counts once, expires, and names an account of one browser', async () => {
  const owner = browser(STUDENT)
  const used = await authorise(owner, 'wx-other')
  expect((await owner.post('/user/setAppWx', { code: used })).code).toBe(200)
  // A spent code, plain account names, an empty text and the identity stored with the account are
  // all no codes.
  for (const code of [used, 'wx-other', 'wx-new', '', accountOf(STUDENT)!.wechat]) {
    expect((await signIn(code)).code).toBe(201)
  }
  // The name is the same but the browser is not, so this identity has no account yet.
  expect((await signIn(await authorise(browser(), 'wx-other'))).message).toBe('未绑定手机号')

  // One code is tried twice at once, the other is left unused until it has expired.
  const [fresh, late] = [await authorise(owner, 'wx-other'), await authorise(owner, 'wx-other')]
  expect([(await signIn(fresh)).data.userCode, (await signIn(fresh)).code]).toEqual([STUDENT, 201])
  await owner.post('/test/clock', { advance: HOUR })
  expect((await signIn(late)).code).toBe(201)
})

test('a session cannot replace the WeChat account that is bound', async () => {
  const bind = async (client: TestBrowser) =>
    (await client.post('/user/setAppWx', { code: await authorise(client, 'wx-other') })).code
  // The two clients sign in to one account but have different browser ids, so the second identity
  // differs from the bound one.
  expect([await bind(browser(STUDENT)), await bind(browser(STUDENT))]).toEqual([200, 202])
})

test('the demo account without a number goes to the browser that binds one, without a published password', async () => {
  const [owner, stranger] = [browser(), browser()]
  const [code, strangers] = [await authorise(owner, 'wx-new'), await authorise(stranger, 'wx-new')]
  // This refusal does not use up the code, which is why the next line can bind a number with it.
  expect((await signIn(code)).code).toBe(202)
  expect((await bindPhone(owner, code, '13911110000')).data.userCode).toBe('100103')
  expect(accountOf('100103')!.passwordHash).toBe('')
  // The seeded account now has a number and the owner's identity, so the stranger's no longer
  // leads to it.
  expect((await signIn(strangers)).code).toBe(202)
  expect((await bindPhone(stranger, strangers, '13911110001')).data.userCode).not.toBe('100103')
  expect((await bindPhone(owner, await authorise(owner, 'wx-new'), '13911110002')).code, 'no new number').toBe(202)
  expect((await signIn(await authorise(owner, 'wx-new'))).data.userCode).toBe('100103')
})

test('whoever is signed in binds a number to the own account, whoever has the WeChat account', async () => {
  const { userCode } = registerAccount('')
  const owner = browser(userCode)
  // Compared at the end, to show that none of these attempts registered another account.
  const people = countAccounts()
  const bind = async (phoneNumber: string) => bindPhone(owner, await authorise(owner, 'wx-new'), phoneNumber)
  expect(await bind(accountOf(STUDENT)!.phoneNumber)).toMatchObject({ code: 202, message: '该手机号已绑定其他账号' })
  expect((await bind('13911110000')).data).toMatchObject({ userCode, phoneNumber: '13911110000' })
  expect((await bind('13911110000')).data.userCode, 'again').toBe(userCode)
  expect((await bind('13911110001')).message, 'without a proof of the first').toBe('当前账号已绑定手机号')
  endSessions(userCode)
  // The client still sends the token of the ended session. That must give 401, not the treatment
  // of a visitor without a session, who could end up in another account.
  expect((await bind('13911110001')).code, 'after the end of the session').toBe(401)
  expect([accountOf(userCode)!.phoneNumber, countAccounts()]).toEqual(['13911110000', people])
})

test('the grant of a phone number is issued, counts once and opens nobody else’s account', async () => {
  const [owner, stranger] = [browser(), browser()]
  const join = async (client: TestBrowser, wxPhoneCode: string) =>
    client.post('/user/wxForPhone', { type: '1', code: await authorise(client, 'wx-other'), wxPhoneCode })
  const grant = await phoneGrant(owner)
  // The last one is genuine but was issued to the owner's browser. The stranger's attempt must not
  // spend it, because the owner uses it right after.
  for (const forged of ['__proto__', 'phone-of-wx-new', '', grant])
    expect((await join(stranger, forged)).code).toBe(201)
  const { userCode } = (await join(owner, grant)).data
  expect((await join(owner, grant)).code).toBe(201)
  expect((await join(stranger, await phoneGrant(stranger))).data.userCode).not.toBe(userCode)
  // The new grant names another free number, but an identity that already has a number keeps it
  // and gets the same account.
  expect((await join(owner, await phoneGrant(owner))).data.userCode).toBe(userCode)
})
