/*
 * Checks the tab bar, the side menu opened from it and the tools on the recommend tab. Switching
 * tabs is limited in time, so several tests control the browser clock instead of really waiting.
 * The menu tests open it through one helper that waits for the slide-in to end, then look at its
 * entries by role, its closing and the sign-out. Backend settings supply unread counts and
 * certification before the page reads them.
 */
import type { Page } from '@playwright/test'
import { expect, expectPage, openAs, test, top } from './app'
import { clickInView, swipe } from './gestures'

const tab = (page: Page, name: string) => top(page).getByRole('button', { name })
const menu = (page: Page) => page.getByLabel('个人菜单')
const CLICK_LOG = '/userSocialInfoController/logUserClick'

async function openMenu(page: Page) {
  await tab(page, '菜单').click()
  await expect(menu(page)).toBeVisible()
  // A transform of `none` means the opening animation is over; a click or swipe before that could
  // hit a moving target.
  await expect(menu(page)).toHaveCSS('transform', 'none')
}

test('each of the five tabs shows itself as the active one and is logged', async ({ page, backend }) => {
  await page.clock.install()
  await openAs(page, backend, '100101')
  // The app opens on the recommend tab, so that one comes last and every click is a real change.
  for (const [name, route] of [
    ['探索', 'explore'],
    ['学习', 'study'],
    ['消息', 'message'],
    ['我的', 'userHome'],
    ['推荐', 'recommend'],
  ] as const) {
    // Moves the clock past the pause after a switch, within which another tap is ignored.
    await page.clock.runFor(400)
    // Set up before the click, or a fast log request could be missed.
    const log = page.waitForRequest(`**${CLICK_LOG}`)
    await tab(page, name).click()
    await expectPage(page, `pages/${route}/${route}`)
    await expect(top(page).locator('[aria-current=page]')).toHaveText(new RegExp(name))
    expect((await log).postDataJSON()).toMatchObject({ featureName: name })
  }
  await expect.poll(() => backend.requests(CLICK_LOG)).toHaveLength(5)
})

test('a tab is found as it was left', async ({ page, backend }) => {
  await page.clock.install()
  await openAs(page, backend, '100101', '/#/pages/explore/explore')
  const square = page.getByRole('tabpanel', { name: '广场' })
  await expect(square).toBeInViewport({ ratio: 0.9 })
  await tab(page, '我的').click()
  // Waits until the other tab is really there, so that the return is a true second visit.
  await expect(tab(page, '足迹')).toBeVisible()
  await page.clock.runFor(400)
  await tab(page, '探索').click()
  await expect(square).toBeInViewport({ ratio: 0.9 })
})

test('the side menu is closed on a tab that was left through one of its pages', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/pages/study/study')
  await openMenu(page)
  await tab(page, '设置').click()
  await tab(page, '个人资料').click()
  await tab(page, '编辑').click()
  await top(page).getByLabel('昵称').fill('海棠')
  await tab(page, '保存').click()
  await expect(tab(page, '足迹')).toBeVisible()
  await tab(page, '学习').click()
  await expect(tab(page, '随机做题')).toBeVisible()
  await expect(menu(page)).toHaveCount(0)
})

test('two quick taps switch once', async ({ page, backend }) => {
  await page.clock.install()
  await openAs(page, backend, '100101')
  await expect(tab(page, '学习')).toBeVisible()
  // Stops the clock a minute ahead. Page time then moves only through `runFor`, so the taps below
  // count as quick however slow the machine is.
  await page.clock.pauseAt(Date.now() + 60_000)
  await tab(page, '学习').click()
  await expectPage(page, 'pages/study/study')
  // This tap comes with no time passed and must be dropped, not queued: after 300 ms the study tab
  // still shows. The same tap then works.
  await tab(page, '消息').click()
  await page.clock.runFor(300)
  await expectPage(page, 'pages/study/study')
  await tab(page, '消息').click()
  await expectPage(page, 'pages/message/message')
})

test('the badges count what is unread', async ({ page, backend }) => {
  await backend.set('100101', { unreadNotices: { sumCount: 3, likeMsgCount: 150 } })
  await openAs(page, backend, '100101')
  // 150 likes are capped to 99+, while the menu shows its own count of 3 in full.
  await expect(tab(page, '消息')).toHaveText(/99\+/)
  await expect(tab(page, '菜单')).toHaveText('3')
})

test("a student's menu: notifications, settings above the menu, and the creator centre by its state", async ({
  page,
  backend,
}) => {
  await openAs(page, backend, '100101')
  await openMenu(page)
  await expect(menu(page).getByText('您有新消息')).toBeVisible()
  await expect(menu(page).getByText('您有一场考试待参加')).toBeVisible()
  await expect(menu(page).getByRole('button', { name: '人员管理' })).toHaveCount(0)

  await menu(page).getByRole('button', { name: '设置' }).click()
  await expect(page).toHaveURL(/setting\/setting$/)
  await page.goBack()
  await menu(page).getByRole('button', { name: '创作者中心' }).click()
  await expect(page).toHaveURL(/testS\/testS/)
  await page.goBack()
  await expectPage(page, 'pages/recommend/recommend')
  await expect(menu(page)).toHaveCount(0)

  // Changed without a reload, so the menu has to pick up the new state when used again.
  await backend.set('100101', { isUserCertified: '1' })
  await openMenu(page)
  await menu(page).getByRole('button', { name: '创作者中心' }).click()
  await expect(page).toHaveURL(/teacherChechIn\/teacherChechIn/)
})

test('school staff manage people and have no creator centre', async ({ page, backend }) => {
  await openAs(page, backend, '100001')
  await openMenu(page)
  await expect(menu(page).getByRole('button', { name: '人员管理' })).toBeVisible()
  await expect(menu(page).getByRole('button', { name: '创作者中心' })).toHaveCount(0)
  await menu(page).getByRole('button', { name: '设置' }).click()
  await expect(page).toHaveURL(/setInformation\?pageType=3/)
})

test('a long enough horizontal swipe closes the menu', async ({ page, backend }) => {
  await openAs(page, backend, '100101')
  await openMenu(page)
  // 40 pixels to the left is too short. The next swipe covers 70 but moves 120 vertically, so it
  // counts as vertical. Neither may close the menu or leave it shifted.
  await swipe(page, [200, 600], [160, 600])
  await swipe(page, [200, 600], [130, 480])
  await expect(menu(page)).toHaveCSS('translate', '0px')
  await expect(menu(page)).toBeVisible()
  // 70 pixels to the left with 10 of vertical drift is long and level enough.
  await swipe(page, [200, 600], [130, 610])
  await expect(menu(page)).toHaveCount(0)
})

test('signing out clears the user data', async ({ page, backend }) => {
  await openAs(page, backend, '100101')
  await openMenu(page)
  await menu(page).getByRole('button', { name: '退出登录' }).click()
  await expectPage(page, 'pages/login/login')
  // Keeps the keys that still hold a value, so a failure names what was left behind.
  expect(
    await page.evaluate(() => ['Authorization', 'token', 'userInfo'].filter((key) => localStorage.getItem(key))),
  ).toEqual([])
  // Changing the hash navigates without a reload, and must still end at the sign-in page.
  await page.evaluate(() => (location.hash = '#/page_homepage/pages/about/about'))
  await expect(page).toHaveURL(/login\/login$/)
})

test('the tuner opens once the microphone is allowed, the music history at once', async ({ page, backend }) => {
  await openAs(page, backend, '100101')
  await clickInView(page.getByRole('button', { name: '调音器' }))
  // Declining the microphone prompt must leave the user where they were.
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page).toHaveURL(/recommend\/recommend/)
  await clickInView(page.getByRole('button', { name: '音乐史' }))
  await expect(page).toHaveURL(/history\/history/)
  await page.goBack()
  await clickInView(page.getByRole('button', { name: '调音器' }))
  await page.getByRole('button', { name: '继续' }).click()
  await expect(page).toHaveURL(/tuner\/tuner/)
})
