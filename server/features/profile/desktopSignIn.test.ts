/*
 * Plays both sides of the desktop sign-in against a test server: the computer that shows the code
 * and the phones that report on it. openDesktop loads the page once for a fresh code; report then
 * sends a status as a given user, and shown reloads the page.
 */
import { expect, test } from 'vitest'
import { MINUTE } from '../../kernel/clock'
import { testServer } from '../../kernel/testServer'
import { STUDENT, TEACHER } from '../account/demoAccounts'

async function openDesktop() {
  const { app, post } = await testServer()
  const uuid = /uuid=([\w-]+)/.exec((await app.inject('/desktopLogin')).body)![1]
  return {
    post,
    report: async (userCode: string, status: number) =>
      (await post('/user/updateLoginUdid', userCode, { uuid, status })).code,
    shown: async () => (await app.inject(`/desktopLogin?uuid=${uuid}`)).body,
  }
}

test('only who has scanned a code can confirm it, and then nobody else can use it', async () => {
  const { post, report, shown } = await openDesktop()
  // The markup in the nickname lets the last expectation check that the page escapes it.
  await post('/test/set', undefined, { userCode: STUDENT, nickname: '<b>棠' })
  expect(await report(STUDENT, 2)).toBe(202)
  expect(await report(STUDENT, 1)).toBe(200)
  expect(await shown()).toContain('已扫码')
  expect(await report(TEACHER, 2)).toBe(202)
  expect(await report(STUDENT, 2)).toBe(200)
  expect(await report(TEACHER, 1)).toBe(202)
  expect(await shown()).toContain('&lt;b&gt;棠 已在手机上确认登录')
})

test('a code expires after five minutes', async () => {
  const { post, report, shown } = await openDesktop()
  await report(STUDENT, 1)
  // Exactly the lifetime is enough, since a code has already expired at its last moment.
  await post('/test/clock', undefined, { advance: 5 * MINUTE })
  expect(await report(STUDENT, 2)).toBe(202)
  expect(await shown()).toContain('二维码已过期')
})
