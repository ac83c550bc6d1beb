/*
 * Checks the own home page and those of others: nickname, avatar and wallpaper, following,
 * blocking, course filters and the scanner behind the menu. Most tests change something in one
 * place and look for the effect in another, often with the refreshing request blocked or the page
 * not reloaded, so that a stale view can't pass. Reviews and the passing of time are steered
 * through the backend. The scanner is tested with a real screenshot and with a camera replaced
 * inside the page.
 */
import type { Page } from '@playwright/test'
import { renderSVG } from 'uqr'
import { PICTURE } from '../server/features/uploads/picture.fixture'
import { ask, button, expect, expectPage, openAs, pickFiles, test, top } from './app'

const student = '100101'
const OWN_HOME = '/#/pages/userHome/userHome'
const TEACHER_HOME = '/#/pages/userDetails/userDetails?userCode=101001'
const PROFILE = '/userSocialInfoController/getOtherUserSocialInfoTwo'

/**
 * A locator is looked up anew at each use, so this also fits a name that is about to change.
 */
const ownerName = (page: Page, name: string) => top(page).getByRole('heading', { name })

async function chooseFromMenu(page: Page, entry: string) {
  await button(top(page), '更多').first().click()
  await page.getByRole('menuitem', { name: entry, exact: true }).click()
}

async function pickPicture(page: Page, opener: string, buffer: Buffer) {
  await pickFiles(button(page, opener), { name: 'picture.png', mimeType: 'image/png', buffer })
}

test('a new nickname and avatar show at once on the tab, in the side menu and on own posts', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, OWN_HOME)
  await page.getByRole('tab', { name: '动态' }).click()
  await expect(page.locator('article').first()).toContainText('晓棠')
  await chooseFromMenu(page, '编辑资料')
  await button(top(page), '编辑').click()
  await page.getByLabel('昵称').fill('海棠')
  await button(top(page), '编辑').click()
  await button(page, '系统头像3').click()
  await button(page, '保存头像').click()
  // The avatar has been saved on another page by now; the nickname typed before that, but not yet
  // saved, must still be in the form.
  await expect(top(page).getByLabel('昵称')).toHaveValue('海棠')
  // The profile request is never answered from here on, so the new name and avatar must come from
  // what the app already knows, not from a refresh.
  await page.route(`**${PROFILE}`, () => undefined)
  await button(page, '保存').click()

  await expect(ownerName(page, '海棠')).toBeVisible()
  const post = top(page).locator('article').first()
  await expect(post).toContainText('海棠')
  await top(page).getByRole('button', { name: '菜单' }).click()
  await expect(page.getByLabel('个人菜单')).toContainText('海棠')
  // The picture's address says icon.png in any case, so its width decides: 320 for the chosen
  // avatar, 0 for a picture that failed to load.
  for (const place of [top(page).locator('section').first(), post, page.getByLabel('个人菜单')])
    await expect(place.locator('img[src*="icon.png"]').first()).toHaveJSProperty('naturalWidth', 320)
})

test("a review's result shows on the own home without a reload", async ({ page, backend }) => {
  await backend.reviews('hold')
  await openAs(page, backend, '101001', '/#/pages/userHome/userHome')
  // Withdrawing and publishing the course again puts it under review, where 'hold' keeps it until
  // the approval below.
  await ask(page, '/publishCourse', { courseID: 1, isPublish: 0 })
  await ask(page, '/publishCourse', { courseID: 1, isPublish: 1 })
  await page.reload()
  // Another entry has to be visible first. On a page that is still loading, the missing course
  // would prove nothing.
  await expect(page.getByText('车尔尼 599 练习要点')).toBeVisible()
  await expect(page.getByRole('button', { name: /条未读/ })).toBeVisible()
  await expect(page.getByText('钢琴即兴伴奏入门')).toHaveCount(0)
  await backend.reviews('approve')
  // Moves the backend's clock on by five seconds so that the review comes through. The page isn't
  // reloaded after this.
  await backend.clock({ advance: 5000 })
  await expect(page.getByText('钢琴即兴伴奏入门')).toBeVisible()
})

test('a new wallpaper shows on the tab', async ({ page, backend }) => {
  await openAs(page, backend, student, OWN_HOME)
  await chooseFromMenu(page, '更换墙纸')
  await button(page, '继续').click()
  await button(page, '允许').click()
  await expect(page.getByText('使用您的相册')).toBeVisible()
  // The first '允许' brings up the notice about the album; the second one opens the file picker.
  await pickPicture(page, '允许', PICTURE)
  await button(page, '确定').click()
  await expect(ownerName(page, '晓棠')).toBeVisible()
  await expect(top(page).locator('section > img')).toHaveAttribute('src', /\/uploads\//)
})

test('the home waits for no geolocation, sends it no session, and outlives a failed refresh', async ({
  page,
  backend,
}) => {
  // The geolocation request gets no answer at all, so a home that waited for it would never show
  // the name.
  await page.route('**/json/*', () => undefined)
  // Set up before the page opens, since the request may go out while it loads.
  const located = page.waitForRequest('**/json/*')
  await openAs(page, backend, student, OWN_HOME)
  await expect(ownerName(page, '晓棠')).toBeVisible()
  expect((await located).headers()).not.toHaveProperty('authorization')

  await page.route(`**${PROFILE}`, (route) => route.abort())
  const failed = page.waitForEvent('requestfailed', (request) => request.url().includes(PROFILE))
  await page.reload()
  // Checking the name only after the request has failed makes sure that the failure had its chance
  // to clear the page.
  await failed
  await backend.fault('/mangerTool/myIdentity', { status: 500, body: { code: 500 } })
  await page.getByText('创作的根源').click()
  await expect(page.getByText('操作失败')).toBeVisible()
  await expect(ownerName(page, '晓棠')).toBeVisible()
})

test('the collapsed bar follows and unfollows, and a changed filter shows no rows of the former', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, TEACHER_HOME)
  await page.getByRole('tab', { name: '课程' }).click()
  await expect(page.getByText(/^共\d+课$/).first()).toBeVisible()
  // Delays the first list request after this, the one for '合集'. The reply for '视频' can then arrive
  // earlier, and the late rows must not replace it.
  await backend.fault('/ListCouseInfo', { delay: 500, times: 1 })
  // A request without a body has null as its post data, which counts as no match.
  const lateReply = page.waitForResponse((reply) => reply.request().postData()?.includes('"isAssemble":1') ?? false)
  await button(page, '合集').click()
  await button(page, '视频').click()
  await lateReply
  await expect(page.getByText('没有更多了')).toBeVisible()
  await expect(page.getByText(/^共\d+课$/)).toHaveCount(0)

  const fans = page.getByRole('button', { name: '粉丝' })
  // parseInt stops at the first character that isn't a digit, so '12 粉丝' gives 12 and '11 粉丝' is
  // expected after unfollowing.
  const before = parseInt(await fans.innerText())
  // The button in the header belongs to the collapsed bar, so the page must be scrolled down
  // first.
  await page.locator('.page-body').evaluate((body) => body.scrollTo(0, 260))
  await button(page.locator('header'), '互相关注').click()
  await expect(button(page.locator('header'), '回关')).toBeVisible()
  await expect(fans).toHaveText(`${before - 1} 粉丝`)
})

test('blocking hides the posts and comments of an author until it is undone', async ({ page, backend }) => {
  // The locator isn't tied to a page, so the same one serves before the block, during it and after
  // it is undone.
  const teacherComments = top(page).locator('article').getByText('林老师', { exact: true })
  await openAs(page, backend, student, '/#/pages/explore/detail?id=1')
  await expect(teacherComments.first()).toBeVisible()
  await page.goto(TEACHER_HOME)
  await page.getByRole('tab', { name: '动态' }).click()
  await expect(top(page).locator('article').getByText('林老师', { exact: true }).first()).toBeVisible()
  await chooseFromMenu(page, '屏蔽')
  await expect(page.getByText('还没有发布动态')).toBeVisible()
  await expect(page).toHaveURL(/recommend/)

  await page.goto('/#/pages/explore/detail?id=1')
  await expectPage(page, 'pages/explore/detail')
  await page.reload()
  // Reply buttons show that the comments have loaded; without this wait a count of 0 could simply
  // mean an empty page.
  await expect(button(top(page), '回复').first()).toBeVisible()
  await expect(teacherComments).toHaveCount(0)
  await page.goto(TEACHER_HOME)
  await chooseFromMenu(page, '取消屏蔽')
  await page.goBack()
  // Undoing the block must bring the comments back on a page that is returned to, without a
  // reload.
  await expect(teacherComments.first()).toBeVisible()
})

test("a search leaves out a blocked author's posts", async ({ page, backend }) => {
  await openAs(page, backend, '101001', '/#/pages/aggregateSearch/aggregateSearch')
  await top(page).locator('input').fill('高音唱稳')
  await page.keyboard.press('Enter')
  await expect(page.getByText('今天终于把').first()).toBeVisible()
  await page.goto(`/#/pages/userDetails/userDetails?userCode=${student}`)
  await chooseFromMenu(page, '屏蔽')
  // The results found before the block are returned to, so they must be filtered again and not
  // shown as they were.
  await page.goBack()
  await expect(page.getByText('暂无相关内容')).toBeVisible()
})

test('a picture of the desktop code signs in there', async ({ page, backend, request }) => {
  const desktop = await (await request.get('/desktopLogin')).text()
  // The page's meta tag would lead the browser away before the screenshot, so it is removed. Its
  // address is used at the end, from the same text and therefore for the same code.
  await page.setContent(desktop.replace(/<meta http-equiv[^>]*>/, ''))
  const picture = await page.screenshot()
  await openAs(page, backend, student, OWN_HOME)
  await chooseFromMenu(page, '扫一扫')
  await pickPicture(page, '从相册选择', picture)
  await expect(page.getByText('剩余有效时间：5分钟')).toBeVisible()
  // The first confirmation must end in a visible failure, and pressing the same button again must
  // still succeed.
  await backend.fault('/user/updateLoginUdid', { loseAnswer: true })
  await button(page, '确认登录').click()
  await expect(page.getByText('登录失败，请重试')).toBeVisible()
  await button(page, '确认登录').click()
  await expect(page.getByText('登录成功')).toBeVisible()

  await page.goto(/url=([^"]+)/.exec(desktop)![1]!)
  await expect(page.getByText('晓棠 已在手机上确认登录')).toBeVisible()
})

test('the camera reads a code and is released', async ({ page, backend }) => {
  // This code is readable but not acceptable to the app, so the format error is the proof that the
  // camera picture was decoded.
  const code = 'tolvar-login://uuid=a&timestamp=1&expireTime=never&expiresIn=300&app=tolvar-exam&version=1.0'
  await openAs(page, backend, student, OWN_HOME)
  // A media track can't be passed out of the page as a value. The handle keeps it there, so its
  // state can be read after the scan.
  const track = await page.evaluateHandle(
    async (svg) => {
      const picture = Object.assign(new Image(), { src: `data:image/svg+xml,${encodeURIComponent(svg)}` })
      await picture.decode()
      const canvas = Object.assign(document.createElement('canvas'), { width: 1280, height: 720 })
      const context = canvas.getContext('2d')!
      // Tilts the code by 0.15 radians, about 8.6 degrees, as a hand-held camera might.
      context.rotate(0.15)
      // A canvas stream delivers a frame when the canvas is drawn on, so one drawing isn't enough
      // for a scanner that starts later.
      setInterval(() => context.drawImage(picture, 500, 80, 360, 360), 100)
      const stream = canvas.captureStream()
      // Replaces the camera in the running page. A reload before the scan would bring the real one
      // back.
      navigator.mediaDevices.getUserMedia = async () => stream
      return stream.getTracks()[0]!
    },
    renderSVG(code, { border: 4 }),
  )
  await chooseFromMenu(page, '扫一扫')
  await expect(page.getByText('二维码格式错误')).toBeVisible()
  // A track reads 'ended' once it has been stopped, so the camera doesn't stay on after the code
  // has been read.
  expect(await track.evaluate(({ readyState }) => readyState)).toBe('ended')
})
