/*
 * Times two dashboards, each opened from another page of a freshly started app: the delay until
 * the figures are drawn, and how much later the first chart appears. Before that it counts the
 * scripts containing the chart library that arrive while the app starts on the wallet page.
 * `openAndRecord` runs inside the page, changes the route itself and leaves its times on `window`,
 * which the loop reads once both are there.
 */
import { openAs } from '../../tests/app'
import { UNDISTURBED_TIME, withApp } from './support/app'
import { median, report } from './support/report'

/** Until a started app has fetched its other tabs. */
const SETTLING_TIME = 3000

/** Each is opened for the first time since the start, from the page that leads to it. */
const dashboards = [
  { name: 'creator dashboard', from: 'pages/userHome/userHome', route: 'pages/teacherChechIn/teacherChechIn' },
  {
    name: 'data dashboard',
    from: 'pages/teacherChechIn/teacherChechIn',
    route: 'page_homepage/pages/dataMarket/dataMarket',
  },
]

type Timings = Partial<Record<'opened' | 'figures' | 'chart', number>>

/** Opens the route, and notes when its first figures have been drawn and when its first chart appears. */
function openAndRecord(route: string) {
  const timings: Timings = { opened: performance.now() }
  Object.assign(window, { timings })
  new MutationObserver(() => {
    const page = document.querySelector(`[data-page="${route}"]`)
    // Several changes can queue this before the first timeout runs; `??=` keeps the earliest time.
    if (page?.querySelector('dd'))
      requestAnimationFrame(() => setTimeout(() => (timings.figures ??= performance.now())))
    // The chart is noted as soon as it is in the document, the figures only after a frame. If both
    // came in one change, the lead would be negative and miss the lower bound of 0.
    if (page?.querySelector('[role=img] svg')) timings.chart ??= performance.now()
  }).observe(document, { childList: true, subtree: true })
  location.hash = `#/${route}`
}

await withApp(async ({ backend, openPhone }) => {
  const { page } = await openPhone({ cpu: 4 })
  let chartScripts = 0
  page.on('response', async (response) => {
    // A body that can't be read counts as an empty script instead of ending the run.
    const script = response.url().endsWith('.js') ? await response.text().catch(() => '') : ''
    if (script.includes('_echarts_instance_')) chartScripts += 1
  })
  await openAs(page, backend, '101001', '/#/pages/teacherChechIn/wallet/wallet')
  await page.waitForTimeout(SETTLING_TIME)
  report('chart scripts loaded by the start and the wallet list', chartScripts, '', 0)
  page.removeAllListeners('response')

  for (const { name, from, route } of dashboards) {
    const [waits, leads]: [number[], number[]] = [[], []]
    for (let round = 0; round < 5; round += 1) {
      // The detour over a blank page forces a full load. Between addresses that differ only in
      // their fragment, the document and its loaded scripts would stay.
      await page.goto('about:blank')
      await page.goto(`/#/${from}`)
      await page.waitForTimeout(SETTLING_TIME)
      await page.evaluate(openAndRecord, route)
      await page.waitForTimeout(UNDISTURBED_TIME)
      await page.waitForFunction(() => {
        const { timings } = window as unknown as { timings: Timings }
        return timings.figures && timings.chart
      })
      const { opened, figures, chart } = await page.evaluate<Required<Timings>>('window.timings')
      waits.push(figures - opened)
      leads.push(chart - figures)
    }
    report(`${name}: figures after opening, CPU ÷ 4`, median(waits), 'ms', 200)
    report(`${name}: first chart after the figures`, median(leads), 'ms', { atLeast: 0 })
  }
})
