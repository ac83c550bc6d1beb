/*
 * Checks with Playwright that typed text is not lost by accident: leaving asks first, a reload
 * brings the text back, and a sign-out removes it from localStorage. Two tables of user, route,
 * placeholder and optional query each generate a group of tests, which start on the home page so
 * that going back has a known target. The last test uses several tabs of one browser context,
 * since those share localStorage.
 */
import type { Page } from '@playwright/test'
import { button, expect, expectPage, expectText, openAs, test, top } from './app'

const [student, teacher, admin] = ['100101', '101001', '100001']
const START = 'pages/userHome/userHome'

// A row without a fourth element gets an empty query. With one, the parts join into
// `/#/page_homepage/pages/setInformation/setInformation?pageType=2`.
for (const [user, route, field, query = ''] of [
  [student, 'page_homepage/pages/feedback/feedback', '说出您的想法'],
  [student, 'page_homepage/pages/publishPhoto/publishPhoto', '说点什么...'],
  [student, 'page_homepage/pages/setInformation/setInformation', '写一个有趣的介绍（字数300字以内）…', '?pageType=2'],
  [student, 'page_homepage/pages/authentication/authentication', '请输入院校名称', '?showPages=1'],
  [teacher, 'pages/pushCourse/submit/submit', '课程简介'],
  [teacher, 'page_question/pages/createExamRoom/createExamRoom', '请输入考试名称，最多20个字符'],
  [teacher, 'page_activity/pages/activity_publish/activity_publish', '请输入活动标题'],
  [admin, 'page_newExamination/pages/new', '字数控制在25个以内'],
] as const) {
  test(`${route} asks before typed text is lost, and only then`, async ({ page, backend }) => {
    await openAs(page, backend, user, `/#/${START}`)
    await expectPage(page, START)
    const input = page.getByPlaceholder(field)
    // Only the hash changes here, so the document stays loaded and the home page remains the
    // history entry behind the form.
    const open = async () => {
      await page.goto(`/#/${route}${query}`)
      await expect(input).toBeVisible()
    }
    // First round with an untouched field: going back must reach the home page without a question.
    await open()
    await button(top(page), '返回').click()
    await expectPage(page, START)

    await open()
    await input.fill('今天的笔记')
    await button(top(page), '返回').click()
    await expectText(page, /离开后将丢失/)
    await button(page, '继续填写').click()
    await expect(input).toHaveValue('今天的笔记')
    // The browser's own way back has to ask as well, not just the page's button.
    await page.goBack()
    await button(page, '离开').click()
    await expectPage(page, START)
  })
}

for (const [user, route, field, query = ''] of [
  [student, 'page_homepage/pages/publishPhoto/publishPhoto', '说点什么...'],
  [teacher, 'page_activity/pages/activity_publish/activity_publish', '请输入活动简介'],
  [teacher, 'page_question/pages/createExamRoom/createExamRoom', '请输入考试名称，最多20个字符'],
  [teacher, 'page_question/pages/examScoring/examScoring', '评价内容', '?examId=2100&studentId=100201'],
] as const) {
  test(`${route} keeps typed text through a reload, until it is left`, async ({ page, backend }) => {
    await openAs(page, backend, user, `/#/${START}`)
    await expectPage(page, START)
    const input = page.getByPlaceholder(field)
    await page.goto(`/#/${route}${query}`)
    await input.fill('今天的笔记')
    await page.reload()
    await expect(input).toHaveValue('今天的笔记')
    await button(top(page), '返回').click()
    await button(page, '离开').click()
    await expectPage(page, START)
    // Opened again after leaving, the field must be empty. The second reload shows that no stored
    // copy survived either.
    await page.goto(`/#/${route}${query}`)
    await expect(input).toHaveValue('')
    await page.reload()
    await expect(input).toHaveValue('')
    await button(top(page), '返回').click()
    await expectPage(page, START)
  })
}

test('each tab keeps its own text through a reload, and nothing is left after a sign-out', async ({
  page,
  backend,
}) => {
  const publishing = '/#/page_homepage/pages/publishPhoto/publishPhoto'
  await openAs(page, backend, student, publishing)
  const other = await page.context().newPage()
  await other.goto(publishing)
  const field = (tab: Page) => tab.getByPlaceholder('说点什么...')
  await field(page).fill('上午的笔记')
  await field(other).fill('下午的笔记')
  // Both tabs hold their text before either reloads, so a single shared entry would show the same
  // text in both.
  await Promise.all([page.reload(), other.reload()])
  await expect(field(page)).toHaveValue('上午的笔记')
  await expect(field(other)).toHaveValue('下午的笔记')

  const third = await page.context().newPage()
  await third.goto('/')
  await button(top(third), '菜单').click()
  await button(third, '退出登录').click()
  for (const tab of [page, other]) await expectPage(tab, 'pages/login/login')
  // Both texts contain 笔记, so one search covers the two tabs.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('笔记')
})
