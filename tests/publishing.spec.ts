/*
 * Drives the publishing page in a browser against a backend that can inject faults, move its clock
 * and report the requests it received. The tests work through the visible controls, and several
 * then compare what was sent or stored, because a success message alone would not show lost or
 * doubled data. They also cover what a reload takes away and what happens when timers fire or
 * replies arrive late. Waits and held replies are set up before the action that triggers them.
 */
import type { PublishEntity } from '../contract/posts'
import { otherStudents } from '../server/features/account/demoAccounts'
import { seedVideos } from '../server/media/seedVideos'
import { ask, button, expect, expectPage, openAs, pickFiles, test, top } from './app'
import { dragBy } from './gestures'
import { allowMedia } from './phone'

const student = '100101'
const publishing = 'page_homepage/pages/publishPhoto/publishPhoto'
const video = seedVideos[0]!
const fan = otherStudents[7]!
const SAVE = '/Publish/SavePublish'

test('a video trimmed to 3 s, with a frame as cover and a new topic, reaches another user as a stream', async ({
  page,
  browser,
  backend,
}) => {
  test.slow()
  await openAs(page, backend, student, '/#/pages/explore/explore')
  await allowMedia(page)
  await button(page, '发布').click()
  await page.getByRole('menuitem', { name: '发布视频' }).click()
  await pickFiles(page.getByRole('menuitem', { name: '从相册选择' }), [video.path])
  await expect(top(page).getByText('00:00 / 00:09')).toBeVisible()
  const end = page.getByRole('slider', { name: '结束时间' })
  // The handle's parent is the whole timeline, so its width divided by the length gives pixels per
  // second: 360 px for 9 s would be 40 px.
  const second = (await end.locator('..').boundingBox())!.width / video.seconds
  await dragBy(page.getByRole('slider', { name: '开始时间' }), 2 * second)
  // With a length of 9 s the end lands at 5.05 s and the start is at 2 s, which leaves 3.05 s. The
  // extra 0.05 s keeps a small loss in the drag from pushing the clip below 3 s.
  await dragBy(end, -3.95 * second)
  await expect(top(page).getByText('00:03', { exact: true })).toBeVisible()

  await button(page, '预览片段').click()
  await expect(button(page, '裁剪视频')).toBeDisabled()
  await page.evaluate(() => history.back())
  await expect(button(page, '预览片段')).toBeVisible()

  await button(page, '选择视频封面').click()
  const covers = page.getByRole('dialog', { name: '设置封面' })
  await covers.getByRole('slider').tap({ position: { x: 35, y: 30 } })
  await expect(covers.getByText('7/60', { exact: true })).toBeVisible()
  // The chosen frame's source is kept here to prove later that trimming did not replace the cover
  // with another frame.
  const frame = await covers.getByAltText('封面预览').getAttribute('src')
  await covers.getByRole('button', { name: '保存' }).click()
  await button(page, '裁剪视频').click()
  await page.getByRole('dialog', { name: '裁剪成功' }).getByRole('button', { name: '确定' }).click()
  await expect(top(page).getByAltText('视频封面')).toHaveAttribute('src', frame!)

  await page.getByPlaceholder('说点什么...').fill('今天的三秒钟')
  await button(page, '话题').click()
  await page.getByPlaceholder('搜索话题').fill('三秒挑战')
  await page.getByRole('dialog', { name: '创建新话题' }).getByRole('button', { name: '确定' }).click()
  await expect(button(page, '#三秒挑战 0 热度')).toHaveAttribute('aria-pressed', 'true')
  await button(page, '关闭').click()
  await button(page, '发布').click()
  await page.getByText('发布成功').waitFor()
  await expectPage(page, 'pages/explore/explore')
  await expect(page.getByRole('tabpanel', { name: '广场' }).getByRole('article').first()).toContainText('三秒钟')

  await backend.clock({ advance: 3000 })
  await expect(page.getByText('审核中')).toHaveCount(0)
  // A page made from the browser gets a context of its own, so the second account does not share
  // the first one's sign-in.
  const other = await browser.newPage({ baseURL: backend.url })
  await openAs(other, backend, '101001')
  const post: PublishEntity = (await ask(other, '/Publish/ListPublish', { type: 'list' })).PublishEntityList[0]
  expect(post).toMatchObject({
    content: '今天的三秒钟#三秒挑战#',
    hashtagStr: expect.stringMatching(/^\d+$/),
    coverPng: expect.stringContaining(`_${video.width}-${video.height}.`),
    videoM3u8Urls: expect.stringMatching(/\.m3u8$/),
  })
  // Zero digits allow a difference below 0.5, so 3.05 s passes and an untrimmed 9 s does not.
  expect(post.duration).toBeCloseTo(3, 0)
  await other.close()
})

test('a failed post keeps everything, uploads nothing twice and is published once', async ({ page, backend }) => {
  await openAs(page, backend, student, '/#/pages/explore/explore')
  await expectPage(page, 'pages/explore/explore')
  await page.goto(`/#/${publishing}`)
  await expectPage(page, publishing)
  // This tap must be stopped in the page: the list of save requests checked at the end has no
  // place for a third one.
  await button(page, '发布').click()
  await expect(page.getByText('内容不能为空')).toBeVisible()
  await pickFiles(button(page, '相册'), ['src/public/icons/192.png', 'src/public/icons/512.png'])
  const field = page.getByPlaceholder('说点什么...')
  await field.fill('一起练琴 ')
  await button(page, '提到好友').click()
  await top(page).getByText(fan.nickname).first().click()
  await expect(field).toHaveValue(`一起练琴 @${fan.nickname} `)
  await expect(field).toBeFocused()
  await button(page, '定时发布').click()
  await button(page, '确定').click()

  // The first attempt fails at an upload and the second at the save, so the third needs a draft
  // that survived both.
  await backend.fault('/UploadFile', { times: 1, body: { code: 500 } })
  await backend.fault(SAVE, { times: 1, body: { code: 500 } })
  for (const outcome of ['媒体上传失败，请重试', '发布失败', '发布成功']) {
    await button(page, '发布').click()
    await expect(page.getByText(outcome, { exact: true })).toBeVisible()
  }
  // A key press right after success must not publish again; the empty rest of the save requests
  // below proves it.
  await page.keyboard.press('Enter')
  await expectPage(page, 'pages/explore/explore')

  // Two pictures and one repeat of the refused upload make 3. A fourth would mean that a stored
  // picture was sent again.
  expect(await backend.requests('/UploadFile')).toHaveLength(3)
  const [refused, accepted, ...more] = await backend.requests(SAVE)
  expect([refused!.body, more]).toEqual([accepted!.body, []])
  expect(accepted!.body).toMatchObject({
    images: expect.stringMatching(/_192-192\.\w+,.*_512-512\.\w+$/),
    aiyList: [{ mentionedUserCode: fan.userCode, mentionedNickname: fan.nickname }],
    isPublished: 0,
    prePublishDate: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:00$/),
  })
})

test('a reload leaves a post its topics, people and time, and tells that its pictures are gone', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, `/#/${publishing}?topicID=1&topicTitle=练琴`)
  await pickFiles(button(page, '相册'), 'src/public/icons/192.png')
  await button(page, '提到好友').click()
  await top(page).getByText(fan.nickname).first().click()
  await button(page, '定时发布').click()
  await button(page, '确定').click()
  await expect(top(page).getByText(/^\d{4}-/)).toBeVisible()
  await page.reload()
  await expect(page.getByText('文件已失效，请重新选择')).toBeVisible()
  await expect(page.getByAltText(/图片/)).toHaveCount(0)
  await button(page, '发布').click()
  await expect(page.getByText('发布成功')).toBeVisible()
  // The default lets a missing request fail as a readable mismatch instead of an error in
  // destructuring.
  const [{ body } = { body: {} }] = await backend.requests(SAVE)
  expect(body).toMatchObject({
    content: `#练琴# @${fan.nickname}`,
    hashtagID: '1',
    images: '',
    aiyList: [{ mentionedUserCode: fan.userCode, mentionedNickname: fan.nickname }],
    prePublishDate: expect.stringMatching(/^\d{4}-/),
  })
})

test('a video that a reload has taken can be chosen again', async ({ page, backend }) => {
  await openAs(page, backend, student, `/#/${publishing}?videoPath=blob:gone&coverImage=blob:gone`)
  await expect(page.getByText('文件已失效，请重新选择')).toBeVisible()
  await page.getByPlaceholder('说点什么...').fill('再来一次')
  await button(page, '发布').click()
  await expect(page.getByText('请先选择视频')).toBeVisible()
  await button(page, '选择视频').click()
  await pickFiles(page.getByRole('menuitem', { name: '从相册选择' }), [video.path])
  await expect(top(page).getByAltText('视频封面')).toBeVisible()
  await button(page, '发布').click()
  await expect(page.getByText('发布成功')).toBeVisible()
  await expectPage(page, 'pages/explore/explore')
})

test('leaving right after publishing closes no other page later', async ({ page, backend }) => {
  // The clock has to be installed before the page loads, or the page's timers would run on real
  // time.
  await page.clock.install()
  await openAs(page, backend, student, '/#/pages/message/likes')
  await expectPage(page, 'pages/message/likes')
  await page.goto(`/#/${publishing}?topicID=1&topicTitle=练琴`)
  await button(page, '发布').waitFor()
  // With time paused, the page cannot close itself before the back button is used. The target lies
  // a minute ahead because the clock cannot be paused at a moment already past.
  await page.clock.pauseAt(Date.now() + 60_000)
  await button(page, '发布').click()
  await expect(page.getByText('发布成功')).toBeVisible()
  await top(page).getByRole('button', { name: '返回' }).click()
  await expectPage(page, 'pages/message/likes')
  // Lets a closing timer left over from the publishing page fire now; it would then take the likes
  // page away.
  await page.clock.runFor(3000)
  await page.clock.resume()
  await expect(page.getByText('发布成功')).toBeHidden()
  await expectPage(page, 'pages/message/likes')
})

test('a late empty reply to an old keyword neither hides the new topics nor offers to create one', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, `/#/${publishing}`)
  await button(page, '话题').click()
  const isOld = (body: string | null) => Boolean(body?.includes('没有这个话题'))
  const held = page.waitForRequest((request) => isOld(request.postData()))
  let release!: () => void
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/ListHashtag', async (route) => {
    if (isOld(route.request().postData())) await released
    await route.continue()
  })
  await page.getByPlaceholder('搜索话题').fill('没有这个话题')
  // The new keyword waits until the old request is out, since typing sooner could replace the old
  // one unsent.
  const oldSearch = await held
  await page.getByPlaceholder('搜索话题').fill('练琴')
  const topic = page.getByRole('button', { name: /^#.*练琴/ }).first()
  await expect(topic).toBeVisible()
  release()
  // The old reply must have arrived in full before the topic is tapped, or the test could pass
  // without meeting the late reply.
  await (await oldSearch.response())!.finished()
  await topic.click()
  await expect(page.getByPlaceholder('说点什么...')).toHaveValue(/^#.*练琴.*# $/)
  await expect(page.getByText('创建新话题')).toBeHidden()
})
