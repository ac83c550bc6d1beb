/*
 * Follows comments on a post from the draft to the list, the reply sheet and the notices, along
 * with likes, shares, saving a picture and reporting. The helpers at the top reach the one input
 * bar that comments and replies share, so a test first opens it, from the post or by tapping a
 * comment, and then fills and sends. What the screen shows is checked together with the requests
 * that the back end received. Refusals are injected as a `code` in the body, just before the
 * action they should meet.
 */
import type { Page } from '@playwright/test'
import { expect, openAs, test, top } from './app'
import { untilMouseWorks } from './gestures'
import { allowMedia } from './phone'

const student = '100101'
const teacher = '101001'
/** The student's post: three pictures, and a first comment by the teacher with five replies. */
const post = '/#/pages/explore/detail?id=1'

const inputBar = (page: Page) => page.getByRole('dialog', { name: '写评论' })
const field = (page: Page) => inputBar(page).getByRole('textbox')
const openInputBar = (page: Page) => page.getByRole('button', { name: '我有话要说...' }).click()
const send = (page: Page) => inputBar(page).getByRole('button', { name: '发送' }).click()

test('a refused comment keeps its draft; sent, it shows with its mention', async ({ page, backend }) => {
  await openAs(page, backend, student, post)
  await openInputBar(page)
  // Typed key by key, so that the "@" arrives as a user would enter it and brings up the names to
  // pick from.
  await page.keyboard.type('谢谢@')
  await inputBar(page).getByRole('button', { name: '何知夏' }).click()
  await expect(field(page)).toHaveValue('谢谢@何知夏 ')
  await page.keyboard.press('Backspace')
  await expect(field(page)).toHaveValue('谢谢')
  await page.keyboard.type('@')
  await inputBar(page).getByRole('button', { name: '苏念' }).click()

  await backend.fault('/Publish/pendComment', { body: { code: 202, message: '评论太频繁' } })
  await send(page)
  await expect(page.getByText('评论太频繁')).toBeVisible()
  // Closing the bar and opening it again shows that the refused draft, mention included, was kept.
  await page.keyboard.press('Escape')
  await openInputBar(page)
  await expect(field(page)).toHaveValue('谢谢@苏念 ')
  await send(page)
  await expect(page.getByRole('tab', { name: '评论 10' })).toBeVisible()
  // The refused request was recorded too, so the last one is looked at. The space after the
  // mention is trimmed, and `fromCommentID` is 0 because the comment answers the post itself; a
  // reply carries the id of its comment.
  expect((await backend.requests('/Publish/pendComment')).at(-1)!.body).toMatchObject({
    content: '谢谢@苏念',
    fromCommentID: 0,
    aiyList: [{ mentionedNickname: '苏念' }],
  })
  await top(page).getByRole('article').first().getByText('@苏念').click()
  await expect(page).toHaveURL(/userDetails\?userCode=\d+/)
})

test('an input method may shorten its composition next to a token', async ({ page, backend }) => {
  await openAs(page, backend, student, post)
  await openInputBar(page)
  await field(page).fill('好#艺考#')
  // Compositions of an input method can't be made with Playwright's keyboard, so they are sent
  // over the DevTools protocol, which ties this test to Chromium.
  const keyboard = await page.context().newCDPSession(page)
  // The composition grows to "nihao" and then shrinks to "nih". The shrinking must not be taken
  // for a Backspace that deletes the token "#艺考#" before it.
  for (const text of ['ni', 'nihao', 'nih'])
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await keyboard.send('Input.insertText', { text: '你' })
  await expect(field(page)).toHaveValue('好#艺考#你')
  await page.keyboard.press('Backspace')
  await expect(field(page)).toHaveValue('好#艺考#')
  // The first Backspace took the single character "你"; this one takes the whole token.
  await page.keyboard.press('Backspace')
  await expect(field(page)).toHaveValue('好')

  // One character more than allowed: the message appears and the text is cut to 500.
  await field(page).fill('长'.repeat(501))
  await expect(page.getByText('最多输入500字')).toBeVisible()
  await expect(field(page)).toHaveValue('长'.repeat(500))
})

test('the reply sheet survives a cancelled input, gains the reply, and shares likes with the list', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, post)
  await page.getByRole('button', { name: '查看全部5条回复' }).click()
  const sheet = page.getByRole('dialog', { name: /全部回复/ })
  await sheet.getByText('这条要收藏。').click()
  await expect(field(page)).toHaveAttribute('placeholder', '回复:阿澈')
  // Escape must close just the input bar. The sheet has to stay open, as the next line taps a
  // comment in it.
  await page.keyboard.press('Escape')
  await sheet.getByText('这条要收藏。').click()
  await field(page).fill('一起加油')
  await send(page)
  await expect(sheet.getByText('一起加油')).toBeVisible()
  await expect(sheet.getByRole('heading', { name: '全部回复 (6)' })).toBeVisible()
  // A reply written from the sheet is filed under the first comment, 100001, whose replies the
  // sheet shows.
  expect((await backend.requests('/Publish/pendComment'))[0]!.body).toMatchObject({ fromCommentID: 100001 })

  await sheet.locator('.like-btn-100001').click()
  await sheet.getByRole('button', { name: '关闭' }).click()
  // The like was given in the sheet, yet the same comment in the list behind it must show it as
  // well.
  await expect(page.getByRole('tabpanel').locator('.like-btn-100001')).toHaveAttribute('aria-pressed', 'true')
})

test('hidden comments do not end the list, and a refused like is taken back', async ({ page, backend }) => {
  // Ten hidden comments with the ids 0 to 9. Dropping the first leaves nine, which make a page of
  // ten together with the one that is shown.
  const hidden = Array.from({ length: 10 }, (_, id) => ({ id, content: '已屏蔽', isDisplayed: 0, isDeleted: 0 }))
  const shown = { id: 100001, userCode: teacher, content: '第一页', isDisplayed: 1, isDeleted: 0, likeCount: 1 }
  await backend.fault('/Publish/ListComment', {
    body: { code: 200, data: { PublishEntityList: [shown, ...hidden.slice(1)], commentCount: 10 } },
  })
  await openAs(page, backend, student, post)
  await backend.fault('/Publish/SaveLike', { body: { code: 202 } })
  await page.locator('.like-btn-100001').click()
  await expect(page.getByText('点赞失败')).toBeVisible()
  // The like is shown as taken back: the count is 1 again, as the back end delivered it.
  await expect(page.locator('.like-btn-100001')).toHaveAccessibleName('点赞 1')

  await page.mouse.wheel(0, 2000)
  await expect(page.getByText('没有更多评论了')).toBeVisible()
  // A page with a single visible comment must not pass for the end of the list, so page 2 is asked
  // for, once.
  expect((await backend.requests('/Publish/ListComment')).map(({ body }) => body.pageIndex)).toEqual([1, 2])
  await expect(page.getByText('已屏蔽')).toHaveCount(0)
})

test('only a finished share counts, and its link leads back to the post', async ({ page, backend }) => {
  await openAs(page, backend, teacher, post)
  const wechat = page.getByRole('dialog', { name: /分享给微信好友/ })
  const share = () => top(page).getByRole('button', { name: '分享', exact: true }).click()
  await share()
  await wechat.getByRole('button', { name: '未安装微信' }).click()
  await expect(page.getByText('请先安装微信')).toBeVisible()
  await expect(wechat).toBeHidden()
  await share()
  await wechat.getByRole('button', { name: '取消' }).click()
  await expect(wechat).toBeHidden()
  await share()
  await expect(wechat.getByText('来自晓棠的动态')).toBeVisible()
  // The link is read while the dialog is open, since sharing closes the way to it.
  const link = await wechat.getByText(/shareExplore\.html/).innerText()
  await wechat.getByRole('button', { name: '分享', exact: true }).click()
  await page.getByRole('tab', { name: '转发 4' }).click()
  await expect(page.getByRole('button', { name: '林老师 已经转发' })).toBeVisible()
  // The dialog was opened three times, but the missing app and the cancelled share must not be
  // counted.
  expect(await backend.requests('/Publish/SaveShare')).toHaveLength(1)

  // The encoded title reads `"><b>` and must appear in the heading as plain text, not as markup.
  await page.goto('/pages/shareTopicPage.html?topicID=1&topicTitle=%22%3E%3Cb%3E')
  await expect(page.getByRole('heading')).toHaveText('#"><b>')
  await page.goto(link)
  await page.getByRole('link', { name: '打开Tolvar艺术' }).click()
  await expect(page).toHaveURL(/explore\/detail\?id=1$/)
})

test.describe('with a mouse', () => {
  // Without touch, the viewer has to understand dragging, holding and right-clicking with a mouse.
  test.use({ hasTouch: false })

  test('a long press saves the picture on screen, a right click reports a comment', async ({ page, backend }) => {
    await openAs(page, backend, student, post)
    await page.getByRole('button', { name: '查看第1张图片' }).click()
    await allowMedia(page)
    await untilMouseWorks(page)
    const viewer = page.getByRole('dialog', { name: '图片预览' })
    // The drag starts once the first picture has loaded, so that it meets the picture and not the
    // loading sign.
    await expect(viewer.locator('.van-image__loading').first()).toBeHidden()
    await viewer.locator('img').first().hover()
    await page.mouse.move(330, 420)
    await page.mouse.down()
    // Dragging left by 290 pixels, in several moves as a hand would, turns to the second of the
    // three pictures.
    await page.mouse.move(40, 420, { steps: 6 })
    await page.mouse.up()
    await expect(viewer.getByText('2 / 3')).toBeVisible()
    // The button stays down until the menu appears, which is what makes it a long press; releasing
    // it must not close the menu.
    await page.mouse.down()
    await page.getByRole('menuitem', { name: '保存图片' }).waitFor()
    await page.mouse.up()
    // The viewer loads the same picture as an image, so requests of that type are left out to
    // catch the download alone.
    const download = page.waitForRequest((request) => request.resourceType() !== 'image' && /score/.test(request.url()))
    await page.getByRole('menuitem', { name: '保存图片' }).click()
    await download
    await expect(page.getByText('保存成功')).toBeVisible()
    await viewer.getByRole('button', { name: '关闭' }).click()

    await page.getByText('隔着琴房的门都听到了').click({ button: 'right' })
    await page.getByRole('menuitem', { name: '举报' }).click()
    await page.getByRole('menuitem', { name: '其他' }).click()
    await page.getByPlaceholder('请输入举报原因（最多200字）').fill('与内容无关')
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('举报成功')).toBeVisible()
    expect((await backend.requests('/Report/SaveReport'))[0]!.body).toMatchObject({
      reportType: 3,
      reportTypeBigID: 1,
      reportDescription: '与内容无关',
      reportedUserName: '苏念',
    })
  })
})

test('a post that does not exist says so and leaves', async ({ page, backend }) => {
  await openAs(page, backend, student, '/#/pages/explore/detail?id=99999')
  await expect(page.getByText('该文章可能已被删除或不存在')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  // Confirming the message must lead away from the post's address.
  await expect(page).not.toHaveURL(/detail/)
})

test('a comment notice is answered and liked in its list', async ({ page, backend }) => {
  await openAs(page, backend, student, '/#/pages/message/comment')
  const notice = page.getByRole('article').filter({ hasText: '进步很明显' })
  await notice.getByRole('button', { name: '点赞' }).click()
  await expect(page.getByText('点赞成功')).toBeVisible()
  await notice.getByRole('button', { name: '回复', exact: true }).click()
  await field(page).fill('谢谢老师')
  await send(page)
  await expect(page.getByText('评论成功')).toBeVisible()
  // Tapping the notice leads to its post, where the reply makes six out of five and the like is
  // set on comment 100001. Both were made from the notice list.
  await notice.getByText('进步很明显').click()
  await expect(page.getByRole('button', { name: '查看全部6条回复' })).toBeVisible()
  await expect(page.getByRole('tabpanel').locator('.like-btn-100001')).toHaveAttribute('aria-pressed', 'true')
})
