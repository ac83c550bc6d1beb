/*
 * Checks the video feed: which slide plays, when the next video may load, how a broken line is
 * survived, and that actions stay with their post. The tests shape the feed with serveVideos, or
 * with serveStreams where HLS is needed, and hold, delay or abort requests through page.route.
 * Paths, addresses or counts gathered in those handlers show what the player has asked for and
 * when. Routes are set before the feed is opened, and promises resolved by hand fix the order of
 * events where timing matters.
 */
import type { Page } from '@playwright/test'
import { expect, openAs, startSession, test, type Backend } from './app'
import { answerPrompts, nativeCalls } from './phone'
import { currentSlide, firstVideo, publishStream, serveVideos, swipeUp } from './shortVideo'

const student = '100101'

/**
 * This is the video of the slide being watched; its neighbours have their own video elements in
 * the same document.
 */
const video = (page: Page) => currentSlide(page).locator('video')
const button = (page: Page, name: string | RegExp) => currentSlide(page).getByRole('button', { name })

async function expectPlaying(page: Page, text: string) {
  await expect(currentSlide(page)).toContainText(text)
  await expect(video(page)).toHaveJSProperty('paused', false)
  // Counts over the whole page, so a neighbour that plays unseen fails the test too. The count is
  // taken once, after the retrying checks above have settled.
  const playing = (videos: HTMLVideoElement[]) => videos.filter(({ paused }) => !paused).length
  expect(await page.locator('video').evaluateAll(playing)).toBe(1)
}

/** Opens the app, whose feed will have two HLS streams. */
async function serveStreams(page: Page, backend: Backend) {
  await openAs(page, backend, student)
  const { token } = await startSession(backend, student)
  const source = { video: '/static/videos/ode_360-640.mp4', token }
  // publishStream is executed inside the page, so everything it needs must come in through source.
  // The second publication begins after the first has its playlist.
  const streams = [await page.evaluate(publishStream, source), await page.evaluate(publishStream, source)]
  // The place in the feed is the index into streams: the first video gets stream 0, the next one
  // stream 1.
  await serveVideos(page, 2, (place) => ({ videoM3u8Urls: streams[place] }))
  return streams
}

/**
 * The slide right after the shown one is inert. It lies out of sight, so the check below asks for
 * an attached video, not a visible one.
 */
const nextVideo = (page: Page) => page.locator('[aria-hidden=false] + [inert] video')
const nextIsLoaded = (page: Page) => expect(nextVideo(page)).toBeAttached()

test('an unplayable video is passed in either direction, and closes no page', async ({ page, backend }) => {
  // Places 0 and 2 keep their seeded files, while 1 and 3 get addresses that lead nowhere. A swipe
  // from 0 thus ends at 2, ArrowUp from there passes 1 again, and a swipe from 2 finds nothing
  // playable behind it.
  const addresses = [undefined, '/missing/index.m3u8', undefined, '/missing.mp4']
  await serveVideos(page, 4, (place) => (addresses[place] ? { videoM3u8Urls: addresses[place] } : {}))
  await openAs(page, backend, student, firstVideo)
  await expectPlaying(page, '欢乐颂')
  await nextIsLoaded(page)
  const devtools = await page.context().newCDPSession(page)
  await swipeUp(devtools)
  await expect(page.getByText('该视频已失效')).toBeVisible()
  await expectPlaying(page, '茉莉花')
  await expect(page.locator('video')).toHaveCount(3)
  await page.keyboard.press('ArrowUp')
  await expectPlaying(page, '欢乐颂')
  await page.keyboard.press('ArrowDown')
  await expectPlaying(page, '茉莉花')
  await swipeUp(devtools)
  await expect(page.getByText('没有更多视频了')).toBeVisible()
  await page.keyboard.press('ArrowUp')
  await expectPlaying(page, '茉莉花')
})

test('the next video leaves the line to the one being watched until that has enough in hand', async ({
  page,
  backend,
}) => {
  const asked: string[] = []
  let answer = () => {}
  // The function given to a Promise runs at once, so answer is the real resolve before any request
  // can wait for it.
  const isAnswered = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/static/videos/*', async (route) => {
    asked.push(new URL(route.request().url()).pathname)
    await isAnswered
    await route.continue()
  })
  await openAs(page, backend, student, firstVideo)
  await nextIsLoaded(page)
  await page.waitForTimeout(1000)
  // Distinct paths are counted because a browser may ask for one file several times, in ranges.
  // While nothing is answered, only the first video may have asked.
  expect(new Set(asked).size).toBe(1)
  answer()
  await expectPlaying(page, '欢乐颂')
  await expect.poll(() => new Set(asked).size).toBe(2)
})

test('on a slow line the next video is loaded before the rest of this one, and nothing behind another page', async ({
  page,
  backend,
}) => {
  const streams = await serveStreams(page, backend)
  const asked: number[] = []
  await page.route(/\/hls\/.*\.m4s$/, async (route) => {
    // Each segment request is noted as 0 or 1, the place of its stream, found by the folder that
    // remains once the playlist's name is cut off.
    asked.push(streams.findIndex((stream) => route.request().url().includes(stream.replace('video.m3u8', ''))))
    await new Promise((resolve) => setTimeout(resolve, 700))
    await route.continue()
  })
  await page.goto(firstVideo)
  // A 1 in the list means that the next video has begun to load.
  await expect.poll(() => asked).toContain(1)
  await button(page, /的主页$/).click()
  await expect(page).toHaveURL(/userDetails/)
  // Requests are noted when they start, so one still under way at this moment is already counted,
  // and any growth during the next two seconds is a new one.
  const count = asked.length
  await page.waitForTimeout(2000)
  expect(asked).toHaveLength(count)
  await page.goBack()
  await expect.poll(() => asked.length).toBeGreaterThan(count)
})

test('of long segments, a video has the second one before the next video takes the line', async ({ page, backend }) => {
  await serveStreams(page, backend)
  // Matches the duration and byte range lines of one segment. String.raw keeps the backslashes for
  // the RegExp built from it below.
  const segment = String.raw`#EXTINF:([\d.]+),\n#EXT-X-BYTERANGE:(\d+)@(\d+)\n`
  // Joins two neighbouring segments: 2 seconds of 1000@500 and 2 seconds of 800@1500 become 4
  // seconds of 1800@500. The second offset is not needed, as its bytes follow directly.
  const merge = (_: string, seconds: string, size: string, at: string, moreSeconds: string, moreSize: string) =>
    `#EXTINF:${Number(seconds) + Number(moreSeconds)},\n#EXT-X-BYTERANGE:${Number(size) + Number(moreSize)}@${at}\n`
  await page.route(/\/hls\/playlist.*\.m3u8$/, async (route) => {
    const playlist = await (await route.fetch()).text()
    // The match takes in the first file name and stops before the second, so one name remains for
    // the joined pair. With an odd number of segments the last one stays as it is.
    await route.fulfill({ body: playlist.replace(new RegExp(`${segment}.+\n${segment}`, 'g'), merge) })
  })
  const asked: string[] = []
  await page.route(/\/hls\/.*\.m4s$/, async (route) => {
    asked.push(new URL(route.request().url()).pathname)
    await new Promise((resolve) => setTimeout(resolve, 700))
    await route.continue()
  })
  await page.goto(firstVideo)
  // The segments of a stream are ranges of one file, so a second path means that the next video
  // has started.
  await expect.poll(() => new Set(asked).size).toBe(2)
  // The header, and two segments.
  expect(new Set(asked.slice(0, 3)).size).toBe(1)
})

test('a next video that is too heavy for the line is begun again only when there is room for it', async ({
  page,
  backend,
}) => {
  const [, next] = await serveStreams(page, backend)
  let begun = 0
  await page.route(next!.replace('video.m3u8', '*.m4s'), async (route) => {
    // The range from byte 0 is the header and passes without delay. The rest is counted and held
    // for 6 seconds, which makes this video too heavy for the line.
    const isHeader = route.request().headers().range!.startsWith('bytes=0-')
    if (isHeader) return route.continue()
    begun += 1
    await new Promise((resolve) => setTimeout(resolve, 6000))
    // The player may have dropped the request during the delay; continuing it then fails, and that
    // must not fail the test.
    await route.continue().catch(() => undefined)
  })
  await page.goto(firstVideo)
  // A readyState above 1 means that the next video has a picture to show. It may take two attempts
  // at its segments to get there, not three.
  await expect.poll(() => nextVideo(page).evaluate((video: HTMLVideoElement) => video.readyState)).toBeGreaterThan(1)
  expect(begun).toBeLessThan(3)
})

test('a video that joins the feed behind another page loads only after the return', async ({ page, backend }) => {
  const asked = new Set<string>()
  page.on('request', (request) => request.url().includes('/static/videos/') && asked.add(request.url()))
  let arrive = () => {}
  const isCovered = new Promise<void>((resolve) => (arrive = resolve))
  await page.route('**/Publish/ListPublish', async (route) => {
    // Only a request that names videos already known is held, so the first video arrives at once
    // and the second one joins after the page is covered.
    if (route.request().postDataJSON().notInIdStr) await isCovered
    await route.continue()
  })
  await openAs(page, backend, student, firstVideo)
  await expectPlaying(page, '欢乐颂')
  await button(page, /的主页$/).click()
  await expect(page).toHaveURL(/userDetails/)
  arrive()
  await page.waitForTimeout(1500)
  // The video has joined by now, but its file may not be asked for until the page is shown again.
  expect(asked.size).toBe(1)
  await page.goBack()
  await expect.poll(() => asked.size).toBe(2)
})

test('a lost line stops a video, and the video and the feed go on once it is back', async ({ page, backend }) => {
  await openAs(page, backend, student, firstVideo)
  await expectPlaying(page, '欢乐颂')
  // The answers come one after the other, so the third video is known.
  await expect.poll(async () => (await backend.requests('/Publish/ListPublish')).length).toBe(4)
  await page.context().setOffline(true)
  const isLost = currentSlide(page).getByText('网络已断开，点击重新播放')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await expect(isLost).toBeVisible()
  // A lost line must not be mistaken for a broken video, which would be passed over.
  await expect(page.getByText('该视频已失效')).toHaveCount(0)
  // Pressing while still offline has to leave the notice in place. Once the line is back it goes
  // without another press.
  await isLost.click()
  await expect(isLost).toBeVisible()
  await page.context().setOffline(false)
  await expect(isLost).toBeHidden()
  await expect(video(page)).toHaveJSProperty('paused', false)
  // More than the 4 requests from before shows that the feed asks for videos again, besides the
  // current one playing on.
  await expect.poll(async () => (await backend.requests('/Publish/ListPublish')).length).toBeGreaterThan(4)
})

test('a video whose line breaks plays what it has, says so, and goes on where it stood', async ({ page, backend }) => {
  // Triples the time limit, as the video must play out what it has before the notice comes.
  test.slow()
  await openAs(page, backend, student)
  const { token } = await startSession(backend, student)
  const stream = await page.evaluate(publishStream, { video: '/static/videos/ode_360-640.mp4', token })
  await serveVideos(page, 1, () => ({ videoM3u8Urls: stream }))
  let requests = 0
  // The first two requests pass and every one from the third on is aborted, so the video starts
  // but runs dry.
  await page.route(/\/hls\/.*\.(mp4|m4s)$/, (route) => (++requests > 2 ? route.abort() : route.continue()))
  await page.goto(firstVideo)
  await expectPlaying(page, '练琴')
  const isLost = currentSlide(page).getByText('网络已断开，点击重新播放')
  await expect(isLost).toBeVisible({ timeout: 30_000 })
  const position = () => video(page).evaluate(({ currentTime }: HTMLVideoElement) => currentTime)
  const stoodAt = await position()
  // The player must have used up what it had loaded instead of stopping at the first failed
  // request.
  expect(stoodAt).toBeGreaterThan(1.5)
  await page.unroute(/\/hls\/.*\.(mp4|m4s)$/)
  await isLost.click()
  await expect(video(page)).toHaveJSProperty('readyState', 4)
  expect(await position()).toBeGreaterThanOrEqual(stoodAt)
})

test('no other video takes the place of a first one that is slow to come on a shaky line', async ({
  page,
  backend,
}) => {
  let arrive = () => {}
  const slowLine = new Promise<void>((resolve) => (arrive = resolve))
  // Only the first request is held. Any further one would be answered at once, so a video put in
  // the place of the first would show.
  await page.route('**/Publish/ListPublish', (route) => slowLine.then(() => route.continue()), { times: 1 })
  const asked = page.waitForRequest('**/Publish/ListPublish')
  await openAs(page, backend, student, firstVideo)
  await asked
  // Tells the app that the line is back while its first request is still open.
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  // Long enough for the other ones.
  await page.waitForTimeout(1000)
  await expect(page.locator('video')).toHaveCount(0)
  arrive()
  await expectPlaying(page, '欢乐颂')
})

test('a first video that could not be fetched is asked for again', async ({ page, backend }) => {
  await page.route('**/Publish/ListPublish', (route) => route.abort())
  await openAs(page, backend, student, firstVideo)
  const retry = page.getByRole('button', { name: '重试' })
  await expect(retry).toBeVisible()
  await page.unroute('**/Publish/ListPublish')
  await retry.click()
  await expectPlaying(page, '欢乐颂')
})

test('tap, hold, seek, drag, wheel and keys', async ({ page, backend }) => {
  await openAs(page, backend, student, firstVideo)
  await expectPlaying(page, '欢乐颂')
  await page.mouse.move(190, 300)
  await page.mouse.down()
  await expect(page.getByText('视频以2倍速度播放')).toBeVisible()
  await expect(video(page)).toHaveJSProperty('playbackRate', 2)
  await expect(button(page, '说点什么...')).toBeHidden()
  // Moving 240 pixels up during a hold must not count as a swipe: after the release the same video
  // plays on at normal speed.
  await page.mouse.move(190, 60)
  await page.mouse.up()
  await expect(video(page)).toHaveJSProperty('playbackRate', 1)
  await expectPlaying(page, '欢乐颂')

  await page.keyboard.press('Space')
  await expect(currentSlide(page).locator('.icon-play')).toBeVisible()
  const bar = (await page.getByRole('slider').boundingBox())!
  await page.getByRole('slider').hover()
  await page.mouse.down()
  // The pointer is 300 pixels above the bar, yet the position must still follow its horizontal
  // place, 72% along.
  await page.mouse.move(bar.x + bar.width * 0.72, bar.y - 300)
  await expect(currentSlide(page).getByText('00:06')).toBeVisible()
  await page.mouse.up()
  await expect(page.getByRole('slider')).toHaveAttribute('aria-valuenow', '6')
  await button(page, '播放').tap()
  await expectPlaying(page, '欢乐颂')

  await nextIsLoaded(page)
  await page.mouse.move(190, 500)
  await page.mouse.down()
  // The steps produce moves between press and release, as a real drag does, and not a single jump.
  await page.mouse.move(190, 150, { steps: 4 })
  await page.mouse.up()
  await expectPlaying(page, '剧目排练')
  await page.mouse.wheel(0, -120)
  await expectPlaying(page, '欢乐颂')
  await page.keyboard.press('ArrowDown')
  await expectPlaying(page, '剧目排练')
  await button(page, '唐果果的主页').click()
  await expect(page).toHaveURL(/userDetails/)
  await page.goBack()
  await expectPlaying(page, '剧目排练')
})

test('a late refusal and a reply stay with their own post', async ({ page, backend }) => {
  await openAs(page, backend, student, firstVideo)
  await nextIsLoaded(page)
  const likeButtons = page.locator('article [aria-pressed]')
  // Holds the texts of the first two posts, since the next one is already loaded. Both are needed
  // to see that the refusal changes just one back.
  const likes = await likeButtons.allTextContents()
  let refuse = () => {}
  const refusal = new Promise<void>((resolve) => (refuse = resolve))
  await page.route('**/SaveLike', (route) => refusal.then(() => route.fulfill({ json: { code: 202 } })))
  await button(page, /^点赞/).click()
  // The number changes while the answer is still held back, so it is shown before the server has
  // agreed.
  await expect(likeButtons).not.toHaveText(likes)

  await button(page, /^评论/).click()
  await expect(
    page
      .getByRole('dialog')
      .getByText(/· 湖北/)
      .first(),
  ).toBeVisible()
  await page.getByRole('dialog').getByText('恭喜，下一首练什么？').click()
  await page.getByPlaceholder('回复 江一帆:').fill('给第一个视频')
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await page.keyboard.press('ArrowDown')
  await expectPlaying(page, '剧目排练')
  // The refusal arrives with the second video on screen. The first post must return to its old
  // number and the second keep its own.
  refuse()
  await expect(page.getByText('点赞失败，请稍后重试')).toBeVisible()
  await expect(likeButtons.first()).toHaveText(likes[0]!)
  await expect(likeButtons.nth(1)).toHaveText(likes[1]!)

  await button(page, '说点什么...').click()
  await expect(page.getByPlaceholder('说点什么...')).toBeFocused()
  await page.keyboard.type('转得好')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: '共3条评论' })).toBeVisible()
  const [sent] = await backend.requests('/Publish/pendComment')
  // The reply begun under the first video must not carry over: this comment is sent with
  // fromCommentID 0, as an answer to nobody.
  expect(sent!.body).toMatchObject({ content: '转得好', fromCommentID: 0 })
  await page.keyboard.press('Escape')

  await backend.fault('/Publish/ListComment', { drop: true, times: 9 })
  await button(page, '评论 3').click()
  await expect(page.getByText('获取评论失败')).toBeVisible()
  await expect(page.getByRole('heading', { name: '共3条评论' })).toBeVisible()
  // Now the server does answer, but with a refusing code, and the message differs from the one for
  // a dropped connection.
  await backend.fault('/Publish/ListComment', { body: { code: 202 } })
  await page.getByRole('button', { name: '重试' }).click()
  await expect(page.getByText('评论加载失败')).toBeVisible()
})

test('only a share that succeeds counts; a blocked author’s video goes', async ({ page, backend }) => {
  await openAs(page, backend, student, firstVideo)
  await nextIsLoaded(page)
  const shares = Number(await button(page, /^分享/).textContent())
  for (const [round, wechatShare] of ['cancelled', 'notInstalled', 'shared'].entries()) {
    await answerPrompts(page, { wechatShare })
    // The button is found by its number, so each round also proves that the one before has not
    // raised it.
    await button(page, `分享 ${shares}`).click()
    await page.getByRole('button', { name: '朋友圈' }).click()
    // The native calls add up over the rounds, hence round + 1.
    await expect.poll(() => nativeCalls(page, 'wechatShare')).toHaveLength(round + 1)
    if (wechatShare === 'notInstalled') await expect(page.getByText('分享失败')).toBeVisible()
  }
  await expect(button(page, `分享 ${shares + 1}`)).toBeVisible()
  // Three attempts were made, but only the one that succeeded may reach the server.
  expect(await backend.requests('/Publish/SaveShare')).toHaveLength(1)

  await page.getByRole('button', { name: '更多' }).click()
  await page.getByRole('menuitem', { name: '屏蔽' }).click()
  await expect(page.getByText('欢乐颂')).toHaveCount(0)
  await expect(page).toHaveURL(/recommend/)
})

test('a missing video closes the page', async ({ page, backend }) => {
  await openAs(page, backend, student, '/#/pages/explore/video-detail?id=9999')
  await expect(page.getByText('视频不存在')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page).not.toHaveURL(/video-detail/)
})
