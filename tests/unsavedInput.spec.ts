import { button, expect, expectPage, expectText, openAs, test, top } from './app'

const [student, teacher, admin] = ['100101', '101001', '100001']
const START = 'pages/userHome/userHome'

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
    const open = async () => {
      await page.goto(`/#/${route}${query}`)
      await expect(input).toBeVisible()
    }
    await open()
    await button(top(page), '返回').click()
    await expectPage(page, START)

    await open()
    await input.fill('今天的笔记')
    await button(top(page), '返回').click()
    await expectText(page, /离开后将丢失/)
    await button(page, '继续填写').click()
    await expect(input).toHaveValue('今天的笔记')
    await page.goBack()
    await button(page, '离开').click()
    await expectPage(page, START)
  })
}
