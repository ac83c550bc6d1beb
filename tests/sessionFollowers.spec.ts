/*
 * Checks two things that follow a session: the push alias, set and removed with the signed-in
 * user, and a paid order whose result still waits in localStorage. The alias is read from the
 * calls recorded on the phone object; the order is made and paid before the app opens, so that its
 * start finds it.
 */
import type { Page } from '@playwright/test'
import { expect, openAs, startSession, test, top } from './app'
import { phoneOf } from './phone'

/** The calls to the push service, in order: an alias, or "-" for its removal. */
const aliases = async (page: Page) =>
  (await phoneOf(page)).evaluate(({ calls }) =>
    calls
      .filter(({ name }) => name.endsWith('Alias'))
      .map(({ name, value }) => (name === 'setAlias' ? (value as { alias: string }).alias : '-')),
  )

test('the push alias follows the signed-in user, and a tapped notification opens the messages', async ({
  page,
  backend,
}) => {
  // The clock is replaced before the app starts, so its timers run on it and the later jump of
  // 5000 ms fires those that are due without a real wait.
  await page.clock.install()
  await openAs(page, backend, '100101')
  await expect.poll(() => aliases(page)).toEqual(['100101'])
  const phone = await phoneOf(page)
  await phone.evaluate(({ notify }) => notify({ notificationEventType: 'notificationOpened' }))
  await expect(page).toHaveURL(/pages\/message\/message/)

  await backend.post('/test/revoke', { userCode: '100101' })
  await page.clock.fastForward(5000)
  await expect(page).toHaveURL(/pages\/login\/login/)
  expect(await aliases(page)).toEqual(['100101', '-'])
})

test('a payment that was interrupted is finished at the next start', async ({ page, backend }) => {
  const { token } = await startSession(backend, '100101')
  const issued = await page.request.post('/standIn/apple/order', { headers: { Authorization: token } })
  const { orderId } = (await issued.json()).data
  await backend.post('/standIn/pay', { orderId })
  await page.addInitScript(
    (payment) => {
      // An init script runs at every load. The test of first_flag keeps a later load from putting
      // back the result that the last line expects to be gone.
      if (!localStorage.getItem('first_flag')) localStorage.setItem('applepay_result', JSON.stringify(payment))
    },
    { orderId, userCode: '100101' },
  )
  await openAs(page, backend, '100101')
  await expect(page.getByRole('dialog')).toContainText('开通成功')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByText('推荐').first()).toBeVisible()
  const [request] = await backend.requests('/api/MemberRule/PaySuccessCallback')
  expect(request!.body).toEqual({ payOrderId: orderId })
  expect(await page.evaluate(() => localStorage.getItem('applepay_result'))).toBeNull()
})
