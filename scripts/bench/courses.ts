/*
 * Measures how long the recommend tab stands without its first course card, both at a start of the
 * app and when switching to it later, and how far its layout shifts. `recordTimings` runs again in
 * each loaded document before the app's scripts and leaves its notes on `window`, where
 * `timingsOf` collects them. The first load fills the cache and gives the shift, so the two
 * requests may be made to fail only after it.
 */
import type { Page } from '@playwright/test'
import { openAs } from '../../tests/app'
import { UNDISTURBED_TIME, withApp } from './support/app'
import { median, report } from './support/report'

/** Until a started app has fetched its other tabs. */
const SETTLING_TIME = 3000

interface Timings {
  opened?: number
  shown?: number
  shift: number
}

/** Notes when the tab's frame appears, and when its first course card has been drawn. */
function recordTimings() {
  const timings: Timings = { shift: 0 }
  Object.assign(window, { timings })
  new MutationObserver((_records, observer) => {
    const tab = document.querySelector('[data-page="pages/recommend/recommend"]')
    // The observer runs on each change until a card exists, and `??=` keeps the first sighting.
    if (tab) timings.opened ??= performance.now()
    if (!tab?.querySelector('article')) return
    observer.disconnect()
    // A timeout set in a frame callback runs after that frame, so drawing the card is included.
    requestAnimationFrame(() => setTimeout(() => (timings.shown = performance.now())))
  }).observe(document, { childList: true, subtree: true })
  new PerformanceObserver((list) => {
    for (const entry of list.getEntries()) timings.shift += (entry as unknown as { value: number }).value
  }).observe({ type: 'layout-shift' })
}

async function timingsOf(page: Page) {
  // The pause comes first because `waitForFunction` polls inside the page that is being measured.
  await page.waitForTimeout(UNDISTURBED_TIME)
  await page.waitForFunction(() => (window as unknown as { timings: Timings }).timings.shown)
  await page.getByText('钢琴高级教师').waitFor()
  const { opened, shown, shift } = await page.evaluate<Required<Timings>>('window.timings')
  return { wait: shown - opened, shift }
}

await withApp(async ({ backend, openPhone }) => {
  const { page } = await openPhone({ cpu: 4 })
  await page.addInitScript(recordTimings)
  await openAs(page, backend, '100101')
  const { shift } = await timingsOf(page)

  // Whatever shows from now on comes from the cache.
  for (const path of ['/ListCouseInfo', '/ListBannerToShow']) await backend.fault(path, { times: 99, drop: true })
  const [starts, switches]: [number[], number[]] = [[], []]
  for (let round = 0; round < 5; round += 1) {
    await page.reload()
    starts.push((await timingsOf(page)).wait)

    await page.goto('/#/pages/study/study')
    await page.locator('[data-page="pages/study/study"]').waitFor()
    // A change of the fragment alone keeps the document, so this reload is what starts the app
    // anew on the study tab, with fresh timings.
    await page.reload()
    await page.waitForTimeout(SETTLING_TIME)
    await page.getByRole('button', { name: '推荐', exact: true }).click()
    switches.push((await timingsOf(page)).wait)
  }
  report('recommend tab from its cache, at a start, CPU ÷ 4', median(starts), 'ms', 200)
  report('the same in a running app, CPU ÷ 4', median(switches), 'ms', 200)
  report('layout shift of the recommend tab', shift, '', 0.05)
})
