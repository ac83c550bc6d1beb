/*
 * Follows a student through the course page, the recommend tab and a shared web page. Faults set
 * on the backend stand for lost replies, and its request log shows what the interface cannot, such
 * as a second charge or a repeated load. The payment tests go through `pay`, which needs the
 * purchase dialog to be open already, and playback is judged by polling the video element itself.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { seedVideos } from '../server/media/seedVideos'
import { ask, expect, openAs, test, top } from './app'
import { expectBriefText } from './briefTexts'
import { clickInView, swipe } from './gestures'

const coursePage = (id: number) => `/#/pages/courseDetails/courseDetails?collectionId=${id}`
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const purchaseDialog = (page: Page) => page.getByRole('dialog', { name: '购买课程' })
/**
 * Returns an unfinished polling assertion, so a call checks nothing until a matcher follows it.
 * The property name is passed as an argument because the callback runs in the browser and cannot
 * see variables of the test.
 */
const videoValue = (page: Page, name: 'currentTime' | 'duration') =>
  expect.poll(() => page.locator('video').evaluate((video: HTMLVideoElement, key) => video[key], name))

/**
 * The default pattern fits any price; the other choices in the same menu cancel the payment or
 * make it fail.
 */
async function pay(page: Page, choice: string | RegExp = /模拟支付 ¥/) {
  await button(page, '确认支付').click()
  await page.getByRole('dialog', { name: '操作菜单' }).getByText(choice).click()
}

test.describe('the course page', () => {
  test('a lesson beyond the preview plays once it is paid, also after a reload', async ({ page, backend }) => {
    await openAs(page, backend, '100101', coursePage(1))
    await button(page, '柱式与半分解织体').click()
    await videoValue(page, 'currentTime').toBeGreaterThan(0)

    await button(page, '分解和弦的流动').click()
    // The dialog has to survive a cancelled and a failed payment, because each further `pay`
    // presses its button without opening it again.
    await pay(page, '取消')
    await expect(purchaseDialog(page)).toContainText('已取消支付')
    await pay(page, '模拟支付失败')
    await expect(purchaseDialog(page)).toContainText('支付失败，请重试')
    await pay(page)
    await expect(page.locator('video')).toHaveAttribute('src', /lessonVideo\/3\?/)

    // The reload drops the state of the page, so the purchase must come back from outside it.
    await page.reload()
    await expect(top(page).getByText('已购买')).toBeVisible()
    await button(page, '分解和弦的流动').click()
    await videoValue(page, 'currentTime').toBeGreaterThan(0)
    expect((await backend.requests('/addLookHistory'))[0]!.query).toEqual({ type: '1', value: '1' })
  })

  test('a preview by time ends in the purchase, which survives a lost confirmation', async ({ page, backend }) => {
    await openAs(page, backend, '100101', coursePage(3))
    await button(page, '播放').click()
    // The preview is itself a short video of about five seconds; after the purchase the duration
    // exceeds 16, so another source has been loaded.
    await videoValue(page, 'duration').toBeLessThan(5.1)
    // Leaves about half a second to play, so the preview reaches its end by itself. `void` keeps
    // the assignment from returning a value.
    await page.locator('video').evaluate((video: HTMLVideoElement) => void (video.currentTime = 4.5))

    // The payment goes through, but its confirmation answers 500, so the page knows of a charge
    // without a finished order.
    await backend.fault('/api/CouseOrder/confirm', { status: 500, body: { code: 500 } })
    await pay(page)
    await expect(purchaseDialog(page)).toContainText('不会重复扣款')
    // Pressed directly instead of through `pay`, since no payment menu may come up again: the one
    // earlier charge is confirmed, as the count of requests below shows.
    await button(page, '确认支付').click()
    await videoValue(page, 'duration').toBeGreaterThan(16)
    expect(await backend.requests('/standIn/pay')).toHaveLength(1)
  })

  test('likes and comments stay', async ({ page, backend }) => {
    await openAs(page, backend, '100101', coursePage(19))
    await button(page, '点赞').click()
    await page.getByRole('tab', { name: '评论' }).click()
    await button(page, '我有话要说').click()
    await page.getByRole('textbox').fill('很有收获')
    await button(page, '发送').click()
    await expect(page.getByRole('tab', { name: '评论 1' })).toBeVisible()
    await page.reload()
    await expect(button(page, '点赞 1')).toHaveAttribute('aria-pressed', 'true')
    await expect(page.getByRole('tab', { name: '评论 1' })).toBeVisible()
  })

  test('a stream plays, and only then is its engine loaded', async ({ page, backend }) => {
    const engineRequests: string[] = []
    // Registered before the page opens, so that an engine loaded too early would be caught as
    // well.
    page.on('request', (request) => /assets\/hls\.light/.test(request.url()) && engineRequests.push(request.url()))
    await openAs(page, backend, '100101', coursePage(2))
    await button(page, '播放').click()
    await videoValue(page, 'currentTime').toBeGreaterThan(0)
    expect(engineRequests).toEqual([])

    // `page.request` shares the cookies of the page but not its localStorage, so the token is read
    // there and sent by hand.
    const upload = await page.request.post('/UploadFile', {
      headers: { Authorization: await page.evaluate(() => JSON.parse(localStorage.getItem('Authorization')!)) },
      multipart: {
        isVideo: 'true',
        file: { name: 'a.mp4', mimeType: 'video/mp4', buffer: readFileSync(seedVideos[0]!.path) },
      },
    })
    await ask(page, '/Publish/SavePublish', {
      content: '练习',
      pngORMp4Type: 'Mp4',
      images: (await upload.json()).data,
    })
    // Searches the whole reply as text and gives undefined while no playlist address is in it,
    // which is why the next line polls.
    const newestStream = async () =>
      /\/uploads\/[\w/-]+\.m3u8/.exec(JSON.stringify(await ask(page, '/Publish/ListPublish', { id: 61 })))?.[0]
    await expect.poll(newestStream).toBeDefined()
    // The real reply is reused with one changed address, so the course differs from the one played
    // before in nothing but its first lesson's stream.
    const data = await ask(page, '/ListCouseInfo', { id: 2 })
    data.list[0].assembleInfoList[0].m3u8FileName = await newestStream()
    await backend.fault('/ListCouseInfo', { body: { code: 200, data } })

    await page.reload()
    await button(page, '播放').click()
    await videoValue(page, 'currentTime').toBeGreaterThan(0)
    expect(engineRequests).toHaveLength(1)
  })
})

test.describe('the recommend tab', () => {
  test('shows its cache without a server, and a failed refresh says so', async ({ page, backend }) => {
    await openAs(page, backend, '100101')
    await expect(button(page, /^钢琴即兴伴奏入门/)).toBeVisible()
    // Enough faults to cover the requests of both the reload and the pull to refresh.
    await backend.fault('/ListCouseInfo', { times: 99, drop: true })
    await page.reload()
    await expect(button(page, /^钢琴即兴伴奏入门/)).toBeVisible()
    await expectBriefText(page, '刷新失败', () => swipe(page, [200, 400], [200, 650]))
    await expect(button(page, /^钢琴即兴伴奏入门/)).toBeVisible()
  })

  test('a swipe changes the view, which loads once; only taps are logged', async ({ page, backend }) => {
    await openAs(page, backend, '100101')
    await expect(page.getByRole('heading', { name: '精选课程' })).toBeVisible()
    await swipe(page, [330, 500], [60, 500])
    await expect(page.getByRole('tab', { name: '课程' })).toHaveAttribute('aria-selected', 'true')
    // A view that has slid out sideways still counts as visible to Playwright, so the test asks
    // whether it is in the viewport.
    await expect(page.getByText('正在热播')).toBeInViewport()
    await page.getByRole('tab', { name: '精选' }).click()
    await expect(page.getByRole('heading', { name: '精选课程' })).toBeInViewport()
    await page.getByRole('tab', { name: '课程' }).click()
    await clickInView(button(page, /^钢琴$/))
    // The encoded name is 钢琴 in UTF-8.
    await expect(page).toHaveURL(/musicTypeId=3&musicTypeName=%E9%92%A2%E7%90%B4/)
    await page.goBack()
    await expect(page.getByText('正在热播')).toBeInViewport()

    const logged = async () =>
      (await backend.requests('/userSocialInfoController/logUserClick')).map(({ body }) => body.featureName)
    // The course view was reached by a swipe and later by a tap, yet it appears once, so the swipe
    // left no entry. Sorting makes the order of arrival irrelevant.
    await expect.poll(async () => (await logged()).sort()).toEqual(['精选', '课程'])
    // The size of 50 singles out the course view's own request; a swipe, a tap and the return from
    // another page must share one load.
    expect((await backend.requests('/ListCouseInfo')).filter(({ body }) => body.size === 50)).toHaveLength(1)
  })

  test('the teachers lead to their list, which filters and follows', async ({ page, backend }) => {
    await openAs(page, backend, '100000')
    await clickInView(button(page, '更多'))
    await button(page, /^民乐$/).click()
    // An array of one pattern also demands that exactly one article is left.
    await expect(top(page).getByRole('article')).toHaveText([/方鹤鸣/])
    await button(page, /^关注$/).click()
    await expect(page.getByText('已关注方鹤鸣')).toBeVisible()
    await button(page, /^其他$/).click()
    await expect(page.getByText('暂无相关教师')).toBeVisible()
  })
})

test('a web page may open the share sheet, whose link carries no token', async ({ page, backend }) => {
  // The trailing star lets the route match when a query is appended to the address.
  await page.route('**/article.html*', (route) =>
    route.fulfill({
      contentType: 'text/html; charset=utf-8',
      body: `<title>招生简章</title><button onclick="parent.postMessage({ type: 'share' }, '*')">share</button>`,
    }),
  )
  await openAs(
    page,
    backend,
    '100101',
    `/#/pages/webView/webView?url=${encodeURIComponent(`${backend.url}/article.html`)}`,
  )
  await page.frameLocator('iframe').getByText('share').click()
  await button(page, '微信好友').click()
  const dialog = page.getByRole('dialog').filter({ hasText: '招生简章' })
  await expect(dialog).toContainText('/article.html')
  await expect(dialog).not.toContainText('token')
})
