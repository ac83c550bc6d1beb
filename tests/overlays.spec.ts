/*
 * Checks how overlays such as menus, sheets, popups and picture previews share the browser
 * history, the focus and the screen with the pages below them. An open overlay has to be closed by
 * the back button before a page is left, and closing it another way must leave no extra history
 * step behind. The remaining tests deal with a toast's position and with taps during a page
 * transition.
 */
import type { Page } from '@playwright/test'
import { expect, expectPage, openAs, test, top } from './app'

const study = '/#/pages/study/study'
const menu = (page: Page) => page.getByRole('dialog', { name: '个人菜单' })
const menuButton = (page: Page) => top(page).getByRole('button', { name: '菜单' })

async function openMenu(page: Page) {
  await menuButton(page).click()
  await expect(menu(page)).toBeVisible()
}

test('on a first page the back button closes the side menu, and only the next press leaves', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, '100101', study)
  // The second round shows that closing by the back button leaves the history fit for opening and
  // closing the menu again.
  for (let round = 0; round < 2; round += 1) {
    await openMenu(page)
    await page.goBack()
    await expect(menu(page)).toBeHidden()
    await expectPage(page, 'pages/study/study')
  }
  await openMenu(page)
  await page.keyboard.press('Escape')
  await expect(menu(page)).toBeHidden()
  // The menu was closed with Escape this time. If its history entry were still there, this step
  // would stay in the app and not reach the blank page the tab began with.
  await page.evaluate(() => history.back())
  await expect(page).toHaveURL('about:blank')
})

test('the history stays in step when a page is opened, typed or reloaded over an overlay', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, '100101', study)
  await openMenu(page)
  await page.evaluate(() => (location.hash = '#/page_homepage/pages/about/about'))
  await expectPage(page, 'page_homepage/pages/about/about')
  await page.goBack()
  // An address typed over the menu adds an entry above the menu's own, so going back finds the
  // menu open again.
  await expect(menu(page)).toBeVisible()

  await page.reload()
  // After the reload the menu is closed, although the reload happened on its history entry; it has
  // to open normally from there.
  await openMenu(page)
  await menu(page).getByRole('button', { name: '关于' }).click()
  await expectPage(page, 'page_homepage/pages/about/about')
  // A page opened from inside the menu takes the menu's place in the history, so a single step
  // back reaches the study page without the menu, unlike above.
  await page.goBack()
  await expectPage(page, 'pages/study/study')
  await expect(page).toHaveURL(/study$/)
})

test('the focus moves into an overlay, stays there and returns', async ({ page, backend }) => {
  await openAs(page, backend, '100101', study)
  await menuButton(page).press('Enter')
  await expect(menu(page)).toBeFocused()
  const stops = menu(page).getByRole('button')
  // The focus is on the dialog itself, before its first button. Going backwards must wrap to the
  // last button and going forwards from there to the first, never to the page behind.
  await page.keyboard.press('Shift+Tab')
  await expect(stops.last()).toBeFocused()
  await page.keyboard.press('Tab')
  await expect(stops.first()).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(menuButton(page)).toBeFocused()
})

test('the back button closes the code popup and keeps the typed number', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '跳过' }).click()
  const phone = page.getByPlaceholder('请输入手机号码')
  await phone.fill('13800000001')
  await page.getByLabel('同意服务条款和隐私政策').check()
  await phone.press('Enter')
  const popup = page.getByRole('dialog', { name: '输入验证码' })
  await expect(popup.getByRole('textbox')).toBeFocused()
  await page.goBack()
  await expect(popup).toBeHidden()
  // The popup closes without leaving the login page, so the field keeps its content.
  await expect(phone).toHaveValue('13800000001')
})

test('a toast covers no field', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '跳过' }).click()
  await page.getByText('账号登入').click()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  const toast = (await page.getByRole('status').boundingBox())!
  for (const placeholder of ['请输入账号', '请输入密码']) {
    const field = (await page.getByPlaceholder(placeholder).boundingBox())!
    // The field passes if it starts at or below the toast's lower edge or ends at or above its
    // upper edge. With a toast from 100 to 140, a field starting at 140 passes and one from 130 to
    // 180 fails.
    expect(field.y >= toast.y + toast.height || field.y + field.height <= toast.y).toBe(true)
  }
})

test('the arriving page takes a tap while the transition runs', async ({ page, backend }) => {
  await openAs(page, backend, '100101', study)
  const devtools = await page.context().newCDPSession(page)
  // A playback rate of 0 freezes the transition, so the tap below is certain to happen while it
  // runs.
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0 })
  await top(page).getByRole('button', { name: '随机做题' }).click()
  await top(page).getByRole('button', { name: '下一题' }).tap()
  await expect(top(page).getByRole('progressbar')).toHaveAttribute('aria-valuenow', '2')
  // One animation still present proves that the tap was accepted during the transition and not
  // after it.
  expect(await top(page).evaluate((frame) => frame.getAnimations().length)).toBe(1)
})

test('a picture preview closes on a tap and on Escape, and the practice stays', async ({ page, backend }) => {
  await page.route('**/ListQuestionBank', async (route) => {
    // The real answer is fetched and only its first question is given a picture, so the rest of
    // the practice stays as the backend sends it.
    const json = await (await route.fetch()).json()
    json.data.list[0].coverPicture = `${backend.url}/picture.svg`
    await route.fulfill({ json })
  })
  await page.route('**/picture.svg', (route) => route.fulfill({ path: 'src/static/logo.svg' }))
  await openAs(page, backend, '100101', '/#/page_question/pages/question')
  const preview = page.getByRole('dialog')
  // The preview is opened afresh for each way of closing it, which also shows that the button
  // below still works after the first.
  for (const close of [() => preview.locator('img').tap(), () => page.keyboard.press('Escape')]) {
    await top(page).getByRole('button', { name: '查看大图' }).click()
    await expect(preview).toHaveAccessibleName('图片预览')
    await close()
    await expect(preview).toBeHidden()
  }
})

test('the back button closes only the upper of two overlays', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/page_question/pages/question')
  // An answer is chosen first; leaving the practice then brings up a dialog.
  await top(page).getByRole('button', { name: /^A/ }).press('Enter')
  await top(page).getByRole('button', { name: '答题卡' }).click()
  const sheet = top(page).getByRole('dialog')
  await expect(sheet).toBeVisible()
  // The sheet lies over this button, so an ordinary click would not reach it. The event is sent
  // directly to get a second overlay on top of the first.
  await top(page).getByRole('button', { name: '返回' }).dispatchEvent('click')
  const dialog = page.locator('.feedback-layer').getByRole('dialog')
  await expect(dialog).toBeVisible()
  await page.goBack()
  await expect(dialog).toBeHidden()
  await expect(sheet).toBeVisible()
  await page.goBack()
  await expect(sheet).toBeHidden()
})
