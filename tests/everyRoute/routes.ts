import { readdirSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { QueryOf } from '../../src/routeQueries'
import { routes, type RoutePath } from '../../src/routes'
import { plainQuery, writeAddress, type QueryValues } from '../../src/shell/pageAddress'
import { expectPage, openAs, openSignedOut, top, type Backend } from '../app'

interface Visit<Query = QueryValues> {
  query?: Query
  /** The demo account; the student by default, null for nobody. */
  user?: string | null
  /** Prepares the back end, or storage through `page.addInitScript`. */
  before?: (backend: Backend, page: Page) => Promise<unknown>
  /** The page that shows instead, when this one only forwards. */
  leadsTo?: RoutePath
}

/** What a file in `visits/` exports. A route without a row is opened by the student, with no query. */
export type Visits = { [Route in RoutePath]?: Visit<QueryOf<Route>> | Visit<QueryOf<Route>>[] }

const STUDENT = '100101'

const folder = new URL('visits/', import.meta.url)
const tables = await Promise.all(readdirSync(folder).map((file) => import(new URL(file, folder).href)))
const rows: Partial<Record<RoutePath, Visit | Visit[]>> = Object.assign({}, ...tables.map((table) => table.default))

/** One or more visits for every route. */
export const visits = (Object.keys(routes) as RoutePath[]).flatMap((route) =>
  [rows[route] ?? {}].flat().map((visit, index) => ({
    ...visit,
    route,
    title: index ? `${route} (${index + 1})` : route,
  })),
)

type RouteVisit = (typeof visits)[number]

/** Runs in the page. Only what is on the screen counts; a picture's wait is its request. */
const isNothingLoading = () =>
  [...document.querySelectorAll('.page-frame:not([inert]) :is(.skeleton, [aria-busy=true]):not(img + *)')]
    .map((element) => element.getBoundingClientRect())
    .every(({ width, top, left }) => !width || top >= innerHeight || left >= innerWidth)

/** Yields a function that waits until the page's requests are answered and nothing shows as loading. */
export function watchLoading(page: Page) {
  const pending = new Set<unknown>()
  page.on('request', (request) => {
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) pending.clear()
    else if (request.resourceType() !== 'media') pending.add(request)
  })
  page.on('requestfinished', (request) => pending.delete(request))
  page.on('requestfailed', (request) => pending.delete(request))

  return async () => {
    await top(page).locator('.page-body *').first().waitFor({ state: 'attached' })
    // Twice in a row, since one reply often starts the next request.
    for (let idleRounds = 0; idleRounds < 2;) {
      await page.waitForFunction(isNothingLoading)
      await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))
      idleRounds = pending.size ? 0 : idleRounds + 1
    }
  }
}

export const addressOf = ({ route, query }: RouteVisit) => writeAddress({ route, query: plainQuery(query) })

/** Opens the page and waits until it has loaded. */
export async function openVisit(page: Page, backend: Backend, visit: RouteVisit) {
  const { route, user = STUDENT, before, leadsTo = route } = visit
  const untilLoaded = watchLoading(page)
  await before?.(backend, page)
  const address = `/${addressOf(visit)}`
  await (user ? openAs(page, backend, user, address) : openSignedOut(page, address))
  await expectPage(page, leadsTo)
  await untilLoaded()
}
