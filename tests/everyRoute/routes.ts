import { existsSync, readdirSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { QueryOf } from '../../src/routeQueries'
import { routes, type RoutePath } from '../../src/routes'
import { plainQuery, writeAddress, type QueryValues } from '../../src/shell/pageAddress'
import { openAs, type Backend } from '../app'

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

/** One or more visits for every route that has a page file. */
export const visits = (Object.keys(routes) as RoutePath[])
  .filter((route) => existsSync(new URL(`../../src/${route}.vue`, import.meta.url)))
  .flatMap((route) =>
    [rows[route] ?? {}].flat().map((visit, index) => ({
      ...visit,
      route,
      title: index ? `${route} (${index + 1})` : route,
    })),
  )

/** Runs in the page. Only what is on the screen counts: pictures further down wait until they are scrolled to. */
const isNothingLoading = () =>
  [...document.querySelectorAll('.page-frame:not([inert]) :is(.skeleton, [aria-busy=true])')]
    .map((element) => element.getBoundingClientRect())
    .every(({ width, top, left }) => !width || top >= innerHeight || left >= innerWidth)

/** Opens the page and waits until its requests are answered and nothing shows as loading. */
export async function openVisit(page: Page, backend: Backend, visit: (typeof visits)[number]) {
  const { route, query, user = STUDENT, before, leadsTo = route } = visit
  const pending = new Set<unknown>()
  page.on('request', (request) => request.resourceType() !== 'media' && pending.add(request))
  page.on('requestfinished', (request) => pending.delete(request))
  page.on('requestfailed', (request) => pending.delete(request))

  await before?.(backend, page)
  const address = `/${writeAddress({ route, query: plainQuery(query) })}`
  if (user) await openAs(page, backend, user, address)
  else {
    await page.addInitScript(() => localStorage.setItem('first_flag', '"1"'))
    await page.goto(address)
  }
  await page
    .locator(`.page-frame:not([inert])[data-page="${leadsTo}"] .page-body *`)
    .first()
    .waitFor({ state: 'attached' })

  // Twice in a row, since one reply often starts the next request.
  for (let idleRounds = 0; idleRounds < 2;) {
    await page.waitForFunction(isNothingLoading)
    await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))
    idleRounds = pending.size ? 0 : idleRounds + 1
  }
}
