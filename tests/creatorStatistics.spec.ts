/*
 * Checks the teacher's dashboard, its data pages and the recruitment slides by clicking through
 * them. The request log of the backend confirms how often the server was asked, and a fault
 * replaces the list of tasks with one made up for the test.
 */
import { expect, openAs, test, top } from './app'

const teacher = '101001'
const dashboard = '/#/pages/teacherChechIn/teacherChechIn'
const claim = '/openPlatformController/AddUserArtScoreLog'

test('three taps sign in once, and the ledger shows it', async ({ page, backend }) => {
  await openAs(page, backend, teacher, dashboard)
  await expect(page.getByText('每日签到')).toBeAttached()
  // All three clicks happen in one script in the page, before any reply can arrive and change the
  // button. Separate Playwright clicks would wait in between and could miss a double claim.
  await page
    .getByRole('button', { name: '签到', exact: true })
    .first()
    .evaluate((button: HTMLElement) => [1, 2, 3].forEach(() => button.click()))
  await expect(page.getByRole('button', { name: '已签到' })).toBeVisible()
  expect(await backend.requests(claim)).toHaveLength(1)

  await page.getByRole('button', { name: '收支记录' }).click()
  await expect(page.getByText('明细列表')).toBeVisible()
  await expect(top(page).getByRole('listitem').first()).toHaveText(/每日签到.*\+5/)
})

test('a task opens only a route that the app knows', async ({ page, backend }) => {
  // Two tasks, one with a script address and one with a page of the app; `route` doubles as the
  // title.
  const data = ['javascript:alert(1)', '/pages/testS/testS'].map((route, place) => ({
    TaskID: 20 + place,
    TaskArtScore: 1,
    TaskTitle: route,
    TaskCycle: 'day',
    route,
  }))
  await backend.fault('/openPlatformController/GetUserTasks', { status: 200, body: { code: 200, data } })
  await openAs(page, backend, teacher, dashboard)
  await expect(page.getByRole('img', { name: '指数趋势图' })).toBeAttached()
  await page.getByRole('button', { name: '去完成' }).first().click()
  // The refused task must leave the dashboard in place, as the second task is clicked from there.
  await expect(page).toHaveURL(/teacherChechIn$/)
  await page.getByRole('button', { name: '去完成' }).last().click()
  await expect(page).toHaveURL(/testS$/)
})

test('from the data dashboard to the indicators of one course', async ({ page, backend }) => {
  await openAs(page, backend, teacher, '/#/page_homepage/pages/dataMarket/dataMarket')
  await expect(page.getByRole('img', { name: '播放趋势图' }).locator('svg')).toBeVisible()
  await page.getByRole('tab', { name: '单视频分析' }).click()
  await page.getByText('钢琴即兴伴奏入门').click()
  await expect(page.getByText('近期数据明细')).toBeVisible()

  await top(page).getByRole('button', { name: '近7天' }).click()
  await page.getByRole('menuitemradio', { name: '近30天' }).click()
  // One request for the initial seven days and one for the thirty chosen here.
  await expect.poll(async () => (await backend.requests('/openPlatformController/GetCourseStatistics')).length).toBe(2)
  await top(page).getByRole('button', { name: '活跃人数' }).click()
  await expect(page.getByRole('img', { name: '活跃人数趋势图' })).toContainText('0人')
})

test('the recruitment slides follow arrows and swipes, and lead to the application', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/pages/testS/testS')
  for (const heading of ['资源上传', '线上约课', '影响力打造']) {
    await page.getByRole('button', { name: '下一页' }).click()
    await expect(page.getByRole('heading', { name: heading })).toBeVisible()
  }
  // Three arrow clicks were used up to here; this drag of 150 px upwards must bring the next
  // slide.
  await page.mouse.move(30, 500)
  await page.mouse.down()
  await page.mouse.move(30, 350, { steps: 3 })
  await page.mouse.up()
  await expect(page.getByText('官方认证')).toBeVisible()
  await page.getByRole('button', { name: '加入Tolvar艺术教师' }).click()
  await expect(page).toHaveURL(/teacherOption$/)
})
