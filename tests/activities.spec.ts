/*
 * Plays activities from both sides: a student signs up and tries to cancel, a teacher publishes
 * one with an article, pictures and an attachment, and a second browser page signs up and checks
 * in. The back end and each page have clocks of their own, which the publishing test has to keep
 * in step, and the back end's record of requests shows how often something was sent. The last two
 * tests look at form messages and at how another user's content is displayed.
 */
import type { Page } from '@playwright/test'
import { PICTURE } from '../server/features/uploads/picture.fixture'
import { button, expect, openAs, pickFiles, test, top } from './app'
import { clickInView } from './gestures'

const [student, teacher] = ['100101', '101001']
const list = '/#/page_activity/pages/activity_list/activity_list'
const detail = '/#/page_activity/pages/activity_detail/activity_detail'

const picture = { name: 'picture.png', mimeType: 'image/png', buffer: PICTURE }

/**
 * Picks the dialog by its question and waits until it is gone, so that two in a row cannot be
 * mixed up.
 */
async function confirm(page: Page, question: string) {
  await page.locator('[aria-modal]').filter({ hasText: question }).getByRole('button', { name: '确定' }).click()
  await expect(page.getByText(question)).toBeHidden()
}

test('a sign-up is counted, a refused cancellation changes nothing, and the list reloads once', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, `${list}?category=11`)
  await page.getByText('青年钢琴家专场音乐会').click()
  const signUp = async () => {
    await button(page, '立即报名').click()
    await confirm(page, '确定要报名参加 "青年钢琴家专场音乐会" 吗？')
  }
  // The first sign-up loses its answer and the second repeats it, so 12/30 has to hold this user
  // once.
  await backend.fault('/api/HuoDong/1/register', { loseAnswer: true })
  await signUp()
  await signUp()
  await expect(top(page).getByText('12/30', { exact: true })).toBeVisible()

  // A refusal in the body and a failing HTTP status are handled alike: the sign-up stays, and
  // cancelling remains possible.
  for (const fault of [{ body: { code: 500 } }, { status: 502 }]) {
    await backend.fault('/api/HuoDong/1/register', fault)
    await button(page, '取消报名').click()
    await confirm(page, '确定要取消报名吗？')
    await expect(page.getByRole('button', { name: '取消报名' })).toBeEnabled()
  }

  await button(page, '返回').click()
  await expect(page.getByText('已报名: 12/30')).toBeVisible()
  // One request for the first view and one on return, both still filtered by category 11.
  expect((await backend.requests('/api/HuoDong/public')).map(({ query }) => query.CategoryId)).toEqual(['11', '11'])
})

test('an activity is published; once it is approved, another user signs up and checks in', async ({
  page,
  backend,
  browser,
}) => {
  test.slow()
  // Starting on the 31st matters below: 2031 is no leap year, so moving the start to February must
  // cut the day to 28 and take the sign-up deadline along.
  const morning = new Date('2031-01-31T09:58:00+08:00')
  await backend.clock({ time: morning.getTime() })
  await page.clock.install({ time: morning })
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.5, longitude: 114.3 })
  await openAs(page, backend, teacher, '/#/pages/recommend/recommend')
  await page.getByRole('tab', { name: '活动' }).click()
  await clickInView(button(page, '发布活动'))

  await page.getByLabel('活动标题').fill('新春合唱')
  await page.getByLabel('开始时间').click()
  await page.getByText('02月').click()
  await expect(page.getByText('31日')).toHaveCount(0)
  await button(page, '确定').click()
  await expect(page.getByLabel('报名截止时间')).toHaveValue(/^2031-02-28 /)
  await page.getByLabel('结束时间').click()
  await page.getByRole('dialog', { name: '结束时间' }).getByText('03月').click()
  await page.getByRole('dialog', { name: '结束时间' }).getByRole('button', { name: '确定' }).click()
  await button(page, '选择位置').click()
  await page.getByText('当前位置').click()
  await expect(page.getByLabel('活动地点')).toHaveValue('当前位置')
  await page.getByLabel('活动人数').fill('10')
  await page.getByLabel('主办方').fill('合唱团')
  await page.getByLabel('活动简介').fill('一起唱')

  await button(page, '导入文章').click()
  await page.getByLabel('请输入微信公众号文章链接').fill(`${backend.url}/standIn/articles/sample`)
  await button(page, '导入').click()
  const editor = page.getByRole('textbox', { name: '活动详情' })
  await expect(editor).toContainText('从圆舞曲到')
  await pickFiles(button(page, '插入图片'), picture)
  await expect(editor.getByAltText('活动图片')).toBeAttached()

  await pickFiles(button(page, '点击上传封面图'), picture)
  await page
    .getByRole('dialog', { name: '裁剪图片' })
    .getByRole('button', { name: /确定|完成/ })
    .click()
  await expect(page.getByText('更换封面')).toBeVisible()
  await button(page, '添加附件').click()
  await pickFiles(page.getByText('选择图片'), picture)
  await expect(page.getByText('图片1.jpg')).toBeVisible()

  // The first round uses up both losses and reports a failure; the second gets through. The reload
  // before each press means that the draft has to outlive the page. Two lost requests and one
  // answered make three, which is why two repeats are expected below.
  await backend.fault('/api/HuoDong/submit', { loseAnswer: true, times: 2 })
  for (const outcome of ['发布失败，请重试', '活动发布成功，请等待审核通过！']) {
    await page.reload()
    await button(page, '发布活动').click()
    await confirm(page, '确定要发布此活动申请吗？')
    await confirm(page, outcome)
  }
  await expect(page).toHaveURL(/recommend/)
  const [submission, ...repeats] = await backend.requests<{ checkInStartTime: string }>('/api/HuoDong/submit')
  expect(repeats).toHaveLength(2)
  expect(submission!.body).toMatchObject({
    visibility: 'Public',
    files: [{ name: '图片1.jpg', type: 'image' }],
    content: expect.stringContaining('src="/uploads/'),
  })

  // The submitted time has no zone, so +08:00 is added; one more second puts both clocks just past
  // the start of the check-in.
  const checkInTime = new Date(`${submission!.body.checkInStartTime}+08:00`).getTime() + 1000
  await backend.clock({ time: checkInTime })
  // A page with its own context, so the teacher's session is not shared. Its latitude is 0.001
  // degrees off, about 111 m from the venue.
  const visitor = await browser.newPage({
    permissions: ['geolocation'],
    geolocation: { latitude: 30.501, longitude: 114.3 },
  })
  await visitor.clock.install({ time: checkInTime })
  await openAs(visitor, backend, student, list)
  // The three submissions must have made a single activity.
  await expect(visitor.getByText('新春合唱')).toHaveCount(1)
  await visitor.getByText('新春合唱').click()
  await expect(visitor.getByText('从圆舞曲到')).toHaveCSS('text-align', 'center')
  // A picture that failed to load would have a natural width of 0.
  await expect(visitor.getByAltText('活动图片')).toHaveJSProperty('naturalWidth', 1)
  await button(visitor, '立即报名').click()
  await confirm(visitor, '确定要报名参加')

  await visitor.context().clearPermissions()
  await expect(button(visitor, '立即签到')).toBeVisible()
  // With the clock stopped, the life of the message can be measured: it is still there after 2.9 s
  // and goes once time runs again. pauseAt cannot go back, so the steps since the clock was
  // installed must take less than 60 s.
  await visitor.clock.pauseAt(checkInTime + 60_000)
  await button(visitor, '立即签到').click()
  const refusal = visitor.getByText('请授权应用访问您的位置信息后重试')
  await expect(refusal).toBeVisible()
  await visitor.clock.runFor(2900)
  await expect(refusal).toBeVisible()
  await visitor.clock.resume()
  await expect(refusal).toBeHidden()
  await visitor.context().grantPermissions(['geolocation'])
  await button(visitor, '立即签到').click()
  await expect(visitor.getByText('您已签到')).toBeVisible()
  await visitor.close()
})

test('the first field that is wrong says why and comes into view, and a typed place says what it lacks', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, teacher, '/#/page_activity/pages/activity_publish/activity_publish')
  await page.getByLabel('活动标题').fill('新春合唱')
  await page.getByLabel('活动地点').fill('江城音乐厅')
  await expect(page.getByText('活动地点还没有定位')).toBeVisible()
  await page.getByLabel('活动简介').fill('一起唱')
  await button(page, '发布活动').click()
  await expect(top(page).getByText('报名截止时间已过，请重新选择')).toBeInViewport()
})

test("another user's content runs nothing, covers nothing, and its pictures fit the screen", async ({
  page,
  backend,
}) => {
  const content = `<img src="/static/artwork/none" onerror="document.title = 'ran'">
    <p><a href="javascript:document.title = 'ran'">链接</a></p><iframe src="/"></iframe>
    <p style="position: fixed; inset: 0; color: rgb(255, 0, 0)">红字</p>
    <img alt="宽图" width="3000" style="min-width: 3000px" src="data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='3000' height='900'/%3E">`
  // The content is put into the answer itself, so the page alone has to deal with it.
  await backend.fault('/api/HuoDong/1/1', { body: { id: 1, content } })
  await openAs(page, backend, student, `${detail}?id=1`)

  await page.getByText('链接').click()
  await expect(top(page).locator('[onerror], [href], iframe')).toHaveCount(0)
  // The colour is kept while the fixed position is dropped, so the paragraph cannot lie over the
  // page.
  await expect(page.getByText('红字')).toHaveCSS('color', 'rgb(255, 0, 0)')
  await expect(page.getByText('红字')).toHaveCSS('position', 'static')
  expect((await page.getByAltText('宽图').boundingBox())!.width).toBeLessThan(390)
  // Both the image's error handler and the link would set the title to ran.
  expect(await page.title()).not.toBe('ran')
  await page.getByAltText('宽图').click()
  await expect(page.getByRole('dialog', { name: '图片预览' })).toBeVisible()
})
