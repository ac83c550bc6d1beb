/*
 * Checks on a low, wide screen that buttons below the fold can be reached by scrolling.
 */
import type { Page } from '@playwright/test'
import { expect, openAs, test, top } from './app'

test.use({ viewport: { width: 740, height: 340 } })

/** Scrolls as a user would: Playwright's own scrolling also moves boxes that a finger cannot. */
async function expectReachable(page: Page, name: string) {
  const button = top(page).getByRole('button', { name, exact: true })
  // The wheel acts on what lies under the pointer, so it is first placed at half the width, 370 of
  // 740.
  await page.mouse.move(370, 200)
  // Scrolls 100 pixels per attempt until 99 percent of the button is in view.
  await expect(async () => {
    await page.mouse.wheel(0, 100)
    await expect(button).toBeInViewport({ ratio: 0.99, timeout: 100 })
  }).toPass({ intervals: [50] })
}

test('the guide and the sign-in form scroll to their buttons', async ({ page }) => {
  await page.goto('/')
  await expectReachable(page, '跳过')
  await page.getByRole('button', { name: '跳过' }).click()
  await page.getByText('账号登入').click()
  await expectReachable(page, '登录遇到问题？')
})

for (const [route, name] of [
  ['page_homepage/pages/feedback/feedback', '提交'],
  ['page_homepage/pages/realName/realName', '确认绑定'],
] as const) {
  test(`${route} scrolls to its main button`, async ({ page, backend }) => {
    await openAs(page, backend, '100101', `/#/${route}`)
    await expectReachable(page, name)
  })
}
