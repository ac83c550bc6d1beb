/*
 * Measures the post square: its layout shift with the seeded posts, and its element count and
 * frame times with 1,000 posts. `openSquare` uses a new phone for each case and installs
 * `servePosts` before the app starts, so that the first list request is already answered by it.
 * With a total, it also loads the whole list before anything is measured. The count with 50 posts
 * is the yardstick for the one with 1,000.
 */
import type { Page } from '@playwright/test'
import type { PublishEntity } from '@contract/posts'
import { openAs } from '../../tests/app'
import { withApp } from './support/app'
import { report } from './support/report'

const SQUARE = '[role=tabpanel][aria-label=广场] [data-scroller]'
const PAGE_SIZE = 50

/** Repeats the seeded posts under new ids, in large pages, until the square has `total`. */
const servePosts = (page: Page, total: number) =>
  page.route('**/Publish/ListPublish', async (route) => {
    const query = route.request().postDataJSON()
    if (query.type !== 'list') return route.continue()
    // The same body is sent whichever page was asked for, so each page starts from the same posts.
    const reply = await (await route.fetch({ postData: { pageSize: PAGE_SIZE } })).json()
    // Page 3 adds 100 to each id, which turns 7 into 107. The ids stay distinct as long as the
    // seeded ones lie less than 50 apart.
    const before = (query.pageIndex - 1) * PAGE_SIZE
    const PublishEntityList = reply.data.PublishEntityList.map((post: PublishEntity) => ({
      ...post,
      id: post.id + before,
    }))
    // With a total of 1,000, page 20 has 950 before it, and 950 + 50 < 1,000 is false, so the list
    // ends there.
    const data = { PublishEntityList, TotalRows: total, hasMoreVideos: before + PAGE_SIZE < total }
    return route.fulfill({ json: { ...reply, data } })
  })

const loadAll = (page: Page) =>
  page.locator(SQUARE).evaluate(async (square) => {
    while (!square.textContent.includes('没有更多了')) {
      square.scrollTop = square.scrollHeight
      await new Promise(requestAnimationFrame)
    }
    // Starting a third of the way down leaves posts above and below for the scrolling that
    // follows.
    square.scrollTop = square.scrollHeight / 3
  })

/** Scrolls at 1,200 px a second; yields how long each frame took. */
const scrollFrames = (page: Page, count: number) =>
  page.locator(SQUARE).evaluate(async (square, count) => {
    const times: number[] = []
    let last = await new Promise<number>(requestAnimationFrame)
    while (times.length < count) {
      // 20 px a frame make 1,200 px a second at 60 frames a second; with slower frames the
      // scrolling slows down too.
      square.scrollTop += 20
      const now = await new Promise<number>(requestAnimationFrame)
      times.push(now - last)
      last = now
    }
    return times
  }, count)

/** Waits until the pictures are there, since a waiting one has more elements. */
async function countElements(page: Page) {
  await page.waitForTimeout(3000)
  return page.locator(`${SQUARE} *`).count()
}

const layoutShift = (page: Page) =>
  page.evaluate(() => {
    // `buffered` brings in the shifts from before the observer existed, and `takeRecords` reads
    // them directly, so the callback has nothing to do.
    const observer = new PerformanceObserver(() => {})
    observer.observe({ type: 'layout-shift', buffered: true })
    return observer.takeRecords().reduce((sum, shift) => sum + shift.toJSON().value, 0)
  })

await withApp(async ({ backend, openPhone }) => {
  async function openSquare(total?: number) {
    const { page } = await openPhone({ cpu: 4 })
    if (total) await servePosts(page, total)
    await openAs(page, backend, '100101', '/#/pages/explore/explore')
    await page.locator(`${SQUARE} article`).first().waitFor()
    if (total) await loadAll(page)
    return page
  }

  const seeded = await openSquare()
  await scrollFrames(seeded, 300)
  report('square: layout shift while opening and paging', await layoutShift(seeded), '', 0.05)
  await seeded.close()

  const short = await openSquare(50)
  const fewElements = await countElements(short)
  await short.close()

  const long = await openSquare(1000)
  report('square: elements with 1,000 posts ÷ with 50', (await countElements(long)) / fewElements, '×', 1.5)
  const frames = await scrollFrames(long, 600)
  // Of 600 frames, at most 30 may take 20 ms or longer, as 570 of 600 are 95 %.
  const smooth = (100 * frames.filter((time) => time < 20).length) / frames.length
  report('square: frames under 20 ms, 1,000 posts, CPU ÷ 4', smooth, '%', { atLeast: 95 })
  report('square: longest frame', Math.max(...frames), 'ms')
})
