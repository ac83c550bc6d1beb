/*
 * Measures the book reader: the time to the first page of a short and a long book, page turns on a
 * slow network, heap growth, the pen's delay and the pages of a large uploaded scan. The reader
 * runs in an iframe, which the init script `noteFirstPage` reaches too; `openedReader` waits for
 * its mark and hands out the frame. The turns, the heap and the pen are measured one after the
 * other on the last book opened, while the scan is fetched straight from the backend.
 */
import type { Frame, Page } from '@playwright/test'
import { scannedPdf } from '../../server/features/uploads/craftedFiles.fixture'
import { openAs, startSession } from '../../tests/app'
import type { Backend } from '../../tests/backend'
import { heapSize, withApp } from './support/app'
import { median, report } from './support/report'

const SHORT_BOOK = 1
const LONG_BOOK = 2
/**
 * About 16.7 ms, the most the pen may lag behind.
 */
const FRAME_MS = 1000 / 60

const addressOf = (id: number) => `/#/page_tools/pages/books/reader?id=${id}`

/** Notes in each frame when its first page was painted. */
function noteFirstPage() {
  const note = () => requestAnimationFrame(() => setTimeout(() => performance.mark('firstPage')))
  // `load` events of images don't bubble, so the document gets them only in the capture phase.
  document.addEventListener('load', ({ target }) => (target as Element).matches('[alt="第1页"]') && note(), true)
}

async function openedReader(page: Page) {
  const frame = (await (await page.waitForSelector('iframe')).contentFrame())!
  await frame.waitForFunction(() => performance.getEntriesByName('firstPage').length)
  return frame
}

/**
 * The time counts from the start of the iframe's own document, not from that of the page around
 * it.
 */
const firstPageTime = (frame: Frame) => frame.evaluate(() => performance.getEntriesByName('firstPage')[0]!.startTime)

/** Turns forward; yields for each turn the time until the next frame, and whether its image was there at once. */
const turn = (frame: Frame, times: number, pauseMs: number) =>
  frame.evaluate(
    async ([times, pauseMs]) => {
      const turns = []
      for (let count = 0; count < times; count++) {
        const next = Number(document.querySelector('#currentPageDisplay')!.textContent) + 1
        const start = performance.now()
        document.querySelector<HTMLElement>('#quickNextBtn')!.click()
        // Lets the microtasks queued by the click finish, but leaves no room for a network reply,
        // so the image must already have been there.
        await Promise.resolve()
        const image = document.querySelector<HTMLImageElement>(`#book [alt="第${next}页"]`)
        // An image that is missing, still loading or hidden counts as waited for.
        const hasWaited = !image?.complete || !image.checkVisibility()
        await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
        turns.push({ time: performance.now() - start, hasWaited })
        await new Promise((resolve) => setTimeout(resolve, pauseMs))
      }
      return turns
    },
    [times, pauseMs] as const,
  )

/** For each move of a long pen stroke, the time until the path holds its point. */
async function strokeDelays(page: Page, frame: Frame) {
  await frame.locator('#drawMode').dispatchEvent('click')
  // The handle leaves the array in the page, where the observer keeps filling it during the
  // stroke; `jsonValue` copies it out at the end.
  const delays = await frame.evaluateHandle(() => {
    const delays: number[] = []
    let movedAt = 0
    // Capturing on `window` sets the time before handlers further down the tree can change the
    // path.
    window.addEventListener('pointermove', () => (movedAt = performance.now()), true)
    const observer = new MutationObserver(() => delays.push(performance.now() - movedAt))
    observer.observe(document.querySelector('#book')!, { subtree: true, attributeFilter: ['d'] })
    return delays
  })
  await page.mouse.move(195, 400)
  await page.mouse.down()
  for (let step = 0; step < 200; step++)
    await page.mouse.move(195 + 120 * Math.sin(step / 10), 400 + 120 * Math.sin(step / 7))
  await page.mouse.up()
  return delays.jsonValue()
}

/** The times until each page of an uploaded scan of 90 MB has come, one after the other. */
async function scanTimes(backend: Backend) {
  const { token: authorization } = await startSession(backend, '100101')
  const body = new FormData()
  body.append('bookTypeId', '1')
  body.append('uploadFile', new Blob([scannedPdf(80)]), 'scan.pdf')
  // No content type is given, because `fetch` adds it itself together with the form's boundary.
  const reply = await fetch(`${backend.url}/api/Book/upload`, { method: 'POST', headers: { authorization }, body })
  const { data } = (await reply.json()) as { data: { id: string } }
  const times = []
  for (let page = 2; page < 12; page++) {
    const start = performance.now()
    await (await fetch(`${backend.url}/artFile/Books/${data.id}/${page}.svg`)).text()
    times.push(performance.now() - start)
  }
  return times
}

await withApp(async ({ backend, openPhone }) => {
  const { page, devtools } = await openPhone({ cpu: 4 })
  await page.addInitScript(noteFirstPage)
  await openAs(page, backend, '100101', addressOf(SHORT_BOOK))
  // This first opening isn't timed, so the start with an empty cache stays out of both medians.
  await openedReader(page)

  const times = { [SHORT_BOOK]: [] as number[], [LONG_BOOK]: [] as number[] }
  for (let round = 0; round < 5; round++) {
    for (const id of [SHORT_BOOK, LONG_BOOK] as const) {
      // The two books differ only in the fragment of their address, so without the blank page in
      // between the document would stay.
      await page.goto('about:blank')
      await page.goto(addressOf(id))
      times[id].push(await firstPageTime(await openedReader(page)))
    }
  }
  const [short, long] = [median(times[SHORT_BOOK]), median(times[LONG_BOOK])]
  report('reader: first page of 10', short, 'ms')
  // The limit depends on the short book: if that takes 400 ms, the long one may take 600 ms.
  report('reader: first page of 500', long, 'ms', short * 1.5)

  // The last round ended with the long book, which has enough pages for the 200 turns to come.
  const frame = await openedReader(page)
  await page.waitForLoadState('networkidle')
  // Pages now take at least 300 ms, and the pause between turns is 450 ms. A page requested one
  // turn ahead can be ready in time; one requested at the click can't.
  const stopDelay = await page.route('**/artFile/**', (route) => setTimeout(() => route.continue(), 300))
  const turns = await turn(frame, 20, 450)
  await stopDelay.dispose()
  report('reader: turns that waited for a 300 ms network', turns.filter(({ hasWaited }) => hasWaited).length, '', 0)
  report('reader: a turn, until its first frame', median(turns.map(({ time }) => time)), 'ms')

  const heapAfter20 = await heapSize(devtools)
  await turn(frame, 180, 100)
  // Gives the last turn the same rest as the turns before the first reading had, so that both
  // heaps are taken in a like state.
  await page.waitForTimeout(450)
  report('reader: heap after 200 turns, against 20', ((await heapSize(devtools)) / heapAfter20) * 100, '%', 110)

  const delays = (await strokeDelays(page, frame)).toSorted((a, b) => a - b)
  report('reader: pen behind the pointer, 95th percentile', delays[Math.floor(delays.length * 0.95)]!, 'ms', FRAME_MS)

  const scan = await scanTimes(backend)
  report('reader: next page of a 90 MB scan', median(scan), 'ms', 1500)
  report('  the slowest of ten', Math.max(...scan), 'ms')
})
