/*
 * Measures how long pages take to open over the first tab, and whether opening and closing them
 * makes the heap grow. Both parts use `openAndGoBack`, which takes the routes in turn and works
 * inside the page. The first part opens each route once without reporting it, so that the median
 * holds repeated openings only. The second uses a phone of its own in a browser without JIT.
 */
import type { Page } from '@playwright/test'
import { openAs } from '../../tests/app'
import type { Backend } from '../../tests/backend'
import { heapSize, withApp, WITHOUT_JIT } from './support/app'
import { median, report } from './support/report'

const routes = [
  'page_homepage/pages/about/about',
  'page_homepage/pages/setting/setting',
  'page_tools/pages/chord/chord',
]

async function openFirstTab(page: Page, backend: Backend) {
  await openAs(page, backend, '100101')
  await page.locator('[data-page="pages/recommend/recommend"]').waitFor()
}

/** Opens a page and goes back, `count` times; returns how long each took until it was painted. */
const openAndGoBack = (page: Page, count: number) =>
  page.evaluate(
    async ({ routes, count }) => {
      const until = async (test: () => unknown) => {
        while (!test()) await new Promise(requestAnimationFrame)
      }
      const times = []
      for (let round = 0; round < count; round += 1) {
        const route = routes[round % routes.length]
        const start = performance.now()
        location.hash = `#/${route}`
        // Content marked as busy doesn't end the wait; something else has to stand in the page's
        // body.
        await until(() => document.querySelector(`[data-page="${route}"] .page-body > :not([aria-busy])`))
        await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
        times.push(performance.now() - start)
        history.back()
        // The route has to be gone before the next round changes the address again.
        await until(() => !document.querySelector(`[data-page="${route}"]`))
      }
      return times
    },
    { routes, count },
  )

await withApp(async ({ backend, openPhone }) => {
  const { page } = await openPhone({ cpu: 4 })
  await openFirstTab(page, backend)
  await openAndGoBack(page, routes.length)
  report('opening a page at CPU ÷ 4, median', median(await openAndGoBack(page, 30)), 'ms', 100)
})

await withApp(
  async ({ backend, openPhone }) => {
    const { page, devtools } = await openPhone()
    await openFirstTab(page, backend)
    await openAndGoBack(page, 20)
    // The first reading comes after 20 rounds, so what is loaded once and kept doesn't count as
    // growth.
    const early = await heapSize(devtools)
    await openAndGoBack(page, 180)
    const late = await heapSize(devtools)
    report('heap after 20 rounds of open and back', early / 2 ** 20, 'MB')
    report('heap after 200 rounds', late / 2 ** 20, 'MB')
    // From 20 MB to 22 MB would be a growth of 10 %.
    report('heap growth', (late / early - 1) * 100, '%', 10)
  },
  [WITHOUT_JIT],
)
