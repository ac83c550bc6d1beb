/*
 * Acts as a reader of the explore page in a browser and compares what the feeds draw with the
 * requests the back end recorded. A test signs in with `openAs`, narrows the page to one tab with
 * `feed` and to one post with `card`, then acts on it. Failures are planned with `backend.fault`
 * ahead of the action that should meet them. Without `times` a fault is expected to hit one
 * request, so repeating the action then succeeds. Requests that the page makes on opening must
 * therefore be in before a list fault is set.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, expectPage, openAs, test, top } from './app'
import { expectBriefText } from './briefTexts'
import { clickInView, untilMouseWorks } from './gestures'

const student = '100101'
const explore = '/#/pages/explore/explore'
const LIST = '/Publish/ListPublish'

/**
 * The same post can be in both feeds, so a search has to start from the scroller of one tab's
 * panel.
 */
const feed = (page: Page, name: string) => page.getByRole('tabpanel', { name }).locator('[data-scroller]')
/**
 * `hasText` looks for a part of the text, so a fragment is enough, but it must fit a single post:
 * clicking a locator that matches two elements throws.
 */
const card = (within: Locator, text: string) => within.getByRole('article').filter({ hasText: text })
const heart = (within: Locator, text: string) => card(within, text).getByRole('button', { name: '点赞' })

/** Scrolls down step by step, as a reader would, until `target` is drawn. */
const scrollTo = (scroller: Locator, target: Locator) =>
  expect
    .poll(
      async () => {
        // A far card is not in the DOM, so there is nothing to scroll to directly. `count()`
        // answers at once, and 0 leads to another 600 pixels after 50 ms. At the end of the list
        // the step does nothing, and polling simply goes on while the next page loads.
        await scroller.evaluate((element) => element.scrollBy(0, 600))
        return target.count()
      },
      { intervals: [50], timeout: 30_000 },
    )
    .toBeGreaterThan(0)

async function pullDown(page: Page) {
  // A press before the mouse module has run would be lost, and the pull with it.
  await untilMouseWorks(page)
  await page.mouse.move(195, 150)
  await page.mouse.down()
  // The 250 pixels are split into six moves of about 42, so the page sees a drag under way and not
  // one jump.
  await page.mouse.move(195, 400, { steps: 6 })
  await page.mouse.up()
}

test('a like in the square shows in the following feed, the detail and the notices; a refused one is undone', async ({
  page,
  backend,
  browser,
}) => {
  const text = '考前一周别再换曲子'
  await openAs(page, backend, student, explore)
  const liked = heart(feed(page, '广场'), text)
  // The checks are relative to this count. If it is 12, the refused like must leave 12, and the
  // accepted one must give 13 in the other feed and in the detail.
  const before = Number(await liked.innerText())

  await backend.fault('/Publish/SaveLike', { body: { code: 202, message: '不行' } })
  await clickInView(liked)
  // The message has to come first: the old count would also match before the click had any effect.
  await expect(page.getByText('点赞失败')).toBeVisible()
  await expect(liked).toHaveText(String(before))
  await expect(liked.locator('.i-tabler-heart')).toBeVisible()

  await page.getByRole('tab', { name: '关注' }).click()
  await clickInView(heart(feed(page, '关注'), text))
  await page.getByRole('tab', { name: '广场' }).click()
  // The like was given in the other feed, so this shows that both share it. One more than
  // `before`, not two, also shows that the refused like left nothing behind.
  await expect(liked).toHaveText(String(before + 1))
  await clickInView(card(feed(page, '广场'), text))
  await expect(top(page).getByRole('button', { name: `点赞 ${before + 1}`, pressed: true })).toBeVisible()

  // `browser.newPage` opens a context of its own, so the author's session does not replace the
  // student's. Closing the page closes that context too.
  const author = await browser.newPage({ baseURL: backend.url })
  await openAs(author, backend, '101001', '/#/pages/message/likes')
  await expect(author.getByText(/晓棠[\s\S]*赞了你的作品/).first()).toBeVisible()
  await author.close()
})

test('the square repeats a failed page, draws only what is near, and keeps its place behind a detail', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, explore)
  const square = feed(page, '广场')
  await expect(card(square, '慢练不是')).toBeVisible()
  // Opening the page asks for two lists. If the fault were set earlier, one of them could use it
  // up and the second page would load normally.
  await expect.poll(async () => (await backend.requests(LIST)).length).toBe(2)
  await backend.fault(LIST, { status: 500 })
  await square.evaluate((element) => element.scrollBy(0, 300))
  // The button sits at the end of the list, perhaps below the screen, so it is only required to
  // exist. Nobody presses it: scrolling on is what brings the repeat.
  await expect(square.getByRole('button', { name: '重试' })).toBeAttached()
  await scrollTo(square, card(square, '新学期的第一课'))
  const secondPages = (await backend.requests(LIST)).filter(({ body }) => body.pageIndex === 2)
  // Exactly two requests for page 2, the failed one and its repeat, must exclude the same ten
  // posts. A changed list would mean that the failure had altered what the feed believes it has.
  expect(secondPages.map(({ body }) => body.notInIdStr)).toEqual(Array(2).fill('1,2,3,4,5,6,7,8,9,10'))
  expect(await square.getByRole('article').count()).toBeLessThan(20)

  await clickInView(card(square, '新学期的第一课'))
  await expectPage(page, 'pages/explore/detail')
  await page.goBack()
  // A card can be drawn just outside the screen and still count as visible, so a kept place needs
  // the viewport check.
  await expect(card(square, '新学期的第一课')).toBeInViewport()
})

test('the following feed gives up far cards and keeps its place behind a detail', async ({ page, backend }) => {
  await openAs(page, backend, student, explore)
  await page.getByRole('tab', { name: '关注' }).click()
  const following = feed(page, '关注')
  const last = card(following, '新学期的第一课')
  await scrollTo(following, last)
  await expect(card(following, '慢练不是')).toHaveCount(0)
  await clickInView(last.getByText('新学期的第一课'))
  await expectPage(page, 'pages/explore/detail')
  await page.goBack()
  await expect(last).toBeInViewport()
})

test('a tab that is tapped while the phone is busy stays chosen', async ({ page, backend }) => {
  await openAs(page, backend, student, explore)
  const following = page.getByRole('tab', { name: '关注' })
  await following.evaluate((tab: HTMLElement) => {
    // The views report a scroll while they still stand at 广场, right before the tap. This must not
    // turn the choice back to that tab.
    document.querySelector('.snap-x:has([role=tabpanel])')!.dispatchEvent(new Event('scroll'))
    tab.click()
    const freeAt = performance.now() + 200
    // The loop holds the page's only script thread for 200 ms, so no timer, frame or handler can
    // run between the tap and its end.
    while (performance.now() < freeAt);
  })
  await expect(feed(page, '关注')).toBeInViewport({ ratio: 0.9 })
  await expect(following).toHaveAttribute('aria-selected', 'true')
})

test('a tab that is left at once shows its posts on return', async ({ page, backend }) => {
  await openAs(page, backend, student, explore)
  await page.getByRole('tab', { name: '关注' }).click()
  await expect(feed(page, '关注')).toBeInViewport({ ratio: 0.9 })
  await page.getByRole('tab', { name: '广场' }).evaluate((tab: HTMLElement) => {
    // Both clicks run in one piece of script, so no frame is drawn between them and the slide to
    // 广场 is left before it gets anywhere. Two Playwright clicks would give it time.
    tab.click()
    ;[...document.querySelectorAll('button')].findLast(({ textContent }) => textContent.trim() === '我的')!.click()
  })
  await expectPage(page, 'pages/userHome/userHome')
  // The tab bar takes a quicker tap for the second half of a double tap.
  await page.waitForTimeout(400)
  await top(page).getByRole('button', { name: '探索' }).click()
  await expect(feed(page, '广场')).toBeInViewport({ ratio: 0.9 })
  await expect(page.getByRole('tab', { name: '广场', selected: true })).toBeVisible()
})

test.describe('with a mouse', () => {
  // With touch, the module that `untilMouseWorks` waits for is not loaded, and `pullDown` would
  // time out.
  test.use({ hasTouch: false })

  test('a failed pull-down keeps the cards and says so', async ({ page, backend }) => {
    await openAs(page, backend, student, explore)
    const first = card(feed(page, '广场'), '慢练不是')
    await expect(first).toBeVisible()
    await expect.poll(async () => (await backend.requests(LIST)).length).toBe(2)
    await backend.fault(LIST, { status: 500 })
    await expectBriefText(page, '刷新失败', () => pullDown(page))
    await expect(first).toBeVisible()
    // The failure message must be gone before the next pull, whose request no longer meets a
    // fault.
    await expect(page.getByText('刷新失败')).toBeHidden()
    await expectBriefText(page, '刷新成功~', () => pullDown(page))
  })
})

test('a topic shows its counts; only code 200 deletes a post, which then leaves every feed', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, '101001', explore)
  await page.getByRole('tab', { name: '关注' }).click()
  await clickInView(feed(page, '关注').getByRole('button', { name: '#声乐打卡#' }).first())
  await expect(top(page).getByText(/k浏览\s*3讨论\s*3总数/)).toBeVisible()
  expect(await backend.requests('/Publish/AddViewCount')).toHaveLength(1)

  // Only the hash differs from the current address, so the document stays and the feeds keep what
  // they have loaded. That lets the deletion below be checked against a square filled before it.
  await page.goto('/#/pages/explore/explore')
  await page.getByRole('tab', { name: '广场' }).click()
  const inSquare = card(feed(page, '广场'), '考前一周')
  await expect(inSquare).toBeVisible()
  await page.goto('/#/pages/linkTopics/linkTopics?topicID=5')
  const own = card(top(page), '考前一周')
  async function remove() {
    await own.getByRole('button', { name: '更多' }).click()
    // Without `exact`, the messages 暂时无法删除 and 删除成功 would match as well.
    await page.getByText('删除', { exact: true }).click()
    await page.getByRole('button', { name: '确定' }).click()
  }
  await backend.fault('/Publish/RemovePublish', { body: { code: 202, message: '暂时无法删除' } })
  await remove()
  await expect(page.getByText('暂时无法删除')).toBeVisible()
  await remove()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(own).toHaveCount(0)
  await page.goBack()
  // An empty feed would also have no such post, so a card that must remain is awaited first.
  await expect(card(feed(page, '广场'), '慢练不是')).toBeVisible()
  await expect(inSquare).toHaveCount(0)
})

test('pictures picked for a topic keep their order, without the unreadable one', async ({ page, backend }) => {
  // The name is written into the SVG as its id, so a picture can be recognised later by its
  // content. The broken one has an image type but holds just a question mark.
  const picture = (
    name: string,
    content = `<svg xmlns="http://www.w3.org/2000/svg" id="${name}" width="9" height="9"/>`,
  ) => ({
    name,
    mimeType: 'image/svg+xml',
    buffer: Buffer.from(content),
  })
  await openAs(page, backend, student, '/#/pages/linkTopics/linkTopics?topicID=1')
  await expect(page.getByRole('heading', { name: '#声乐打卡#' })).toBeVisible()
  // The wait begins before the clicks that open the chooser, because an event that has already
  // fired is not reported afterwards.
  const chooser = page.waitForEvent('filechooser')
  for (const name of ['去发布', '发布图文', '从相册选择', '继续']) await page.getByText(name, { exact: true }).click()
  for (const name of ['相机', '相册']) {
    // Two similar questions follow each other. Waiting for the right one keeps the second 允许 from
    // landing on the first dialog.
    await page.getByText(`使用您的${name}吗`).waitFor()
    await page.getByRole('button', { name: '允许' }).click()
  }
  await (await chooser).setFiles([picture('first'), picture('broken', '?'), picture('second')])

  await expect(page).toHaveURL(/publishPhoto/)
  // The route and its query are behind the hash, where `URL.searchParams` would find nothing, so
  // the text after the question mark is parsed by hand.
  const query = new URLSearchParams(page.url().split('?')[1])
  expect([query.get('topicID'), query.get('topicTitle')]).toEqual(['1', '声乐打卡'])
  // The page itself reads the paths, so addresses valid only within its document work too.
  // `Promise.all` keeps the order of the paths, whichever is read first.
  const contents = await page.evaluate(
    (paths) => Promise.all(paths.map(async (path) => (await fetch(path)).text())),
    query.get('photoPaths')!.split(','),
  )
  expect(contents.map((content) => /id="(\w+)"/.exec(content)![1])).toEqual(['first', 'second'])
})

test('a picture that fails is asked for once more, then says so', async ({ page, backend }) => {
  const asked: string[] = []
  await page.route('**/artwork/stillLife4_*', (route) => {
    asked.push(route.request().url())
    return route.abort()
  })
  await openAs(page, backend, student, explore)
  await expect(card(feed(page, '广场'), '色彩静物第').getByText('加载失败')).toBeVisible()
  // The repeat is told from the first request by its `?t=` parameter.
  expect(asked.filter((url) => url.includes('?t='))).not.toHaveLength(0)
})

test('a follow fills the following feed', async ({ page, backend }) => {
  await openAs(page, backend, '100000', explore)
  await clickInView(card(feed(page, '广场'), '今天终于把'))
  await top(page).getByRole('button', { name: '关注', exact: true }).click()
  // Going back sooner could leave the feed to load before the follow is stored.
  await page.getByText('关注成功').waitFor()
  await page.goBack()
  await page.getByRole('tab', { name: '关注' }).click()
  await expect(card(feed(page, '关注'), '今天终于把')).toBeVisible()
})
