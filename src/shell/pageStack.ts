import { computed, reactive, shallowReactive } from 'vue'
import type { QueryOf } from '@/routeQueries'
import { entryPagePath, isTabRoute, routes, type RoutePath, type RouteSettings, type TabRoute } from '@/routes'
import { closeActionSheet, dismissTopmost } from './feedback'
import { readAddress, plainQuery, writeAddress, type PageAddress, type Query, type QueryValues } from './pageAddress'
import { createChannel, type PageChannel } from './pageChannel'
import { slide } from './slide'

export interface PageEntry {
  id: number
  route: RoutePath
  query: Query
  settings: RouteSettings
  /** How many pages lie below; the browser's history keeps it beside the address. */
  depth: number
  opener: PageChannel
  title: string
  backHandlers: Set<() => boolean | void>
  /** A reload has closed the page, and here it is again. */
  isReopened: boolean
}

interface HistoryState {
  depth?: number
}

const stack = shallowReactive<PageEntry[]>([])
const keptTabs = shallowReactive(new Map<RoutePath, PageEntry>())

export const topPage = computed(() => stack.at(-1))
/** Pages that stay alive: the open ones and the tab pages beside them. */
export const livePages = computed(() => [...[...keptTabs.values()].filter((page) => !stack.includes(page)), ...stack])

const keepTab = (page: PageEntry) => isTabRoute(page.route) && keptTabs.set(page.route, page)
const historyDepth = () => (window.history.state as HistoryState | null)?.depth

let lastId = 0

function createPage(
  { route, query }: PageAddress,
  depth: number,
  isReopened = false,
): [page: PageEntry, channel: PageChannel] {
  const [opener, page] = createChannel()
  const settings = routes[route]
  lastId += 1
  return [
    reactive({
      id: lastId,
      route,
      query,
      settings,
      depth,
      opener: page,
      title: settings.titleText ?? '',
      backHandlers: new Set<() => boolean | void>(),
      isReopened,
    }),
    opener,
  ]
}

/** One navigation at a time, in the order asked for. */
let queue: Promise<unknown> = Promise.resolve()

function enqueue<T>(step: () => T | Promise<T>) {
  const run = queue.then(step)
  queue = run.catch(() => undefined)
  return run
}

let arrival: (() => void) | undefined

/** Moves within the browser's history and waits until it has arrived. */
function travel(steps: number) {
  if (!steps) return Promise.resolve()
  return new Promise<void>((resolve) => {
    const timer = setTimeout(() => arrival?.(), 1000)
    arrival = () => {
      clearTimeout(timer)
      arrival = undefined
      resolve()
    }
    window.history.go(steps)
  })
}

function record(page: PageEntry, how: 'pushState' | 'replaceState') {
  const url = `${window.location.pathname}${window.location.search}${writeAddress(page)}`
  window.history[how]({ depth: page.depth }, '', url)
}

const addressOf = (route: RoutePath, values?: QueryValues): PageAddress => ({ route, query: plainQuery(values) })

async function push(address: PageAddress) {
  const [page, channel] = createPage(address, (topPage.value?.depth ?? -1) + 1)
  await slide(page.settings.animationType === 'none' ? undefined : 'open', () => stack.push(page))
  return { page, channel }
}

/** Opens a page on top; yields the channel to it. */
export const openPage = <Route extends RoutePath>(route: Route, query?: QueryOf<NoInfer<Route>>) =>
  enqueue(async () => {
    const { page, channel } = await push(addressOf(route, query))
    record(page, 'pushState')
    return channel
  })

/** Opens a route that came as outside text (a link, a banner, a task); yields whether the app has such a page. */
export async function openLink(link: string, values?: QueryValues) {
  const address = readAddress(link)
  if (!address) return false
  const { route, query } = address
  await (isTabRoute(route) ? switchTab(route) : openPage(route, { ...query, ...values }))
  return true
}

export const replacePage = <Route extends RoutePath>(route: Route, query?: QueryOf<NoInfer<Route>>) =>
  enqueue(() => {
    const address = addressOf(route, query)
    const depth = topPage.value?.depth ?? 0
    const [page, channel] = createPage(address, depth)
    stack.splice(-1, 1, page)
    keepTab(page)
    record(page, 'replaceState')
    return channel
  })

async function startOver(page: PageEntry) {
  await travel(-(historyDepth() ?? 0))
  closeActionSheet()
  stack.splice(0, stack.length, page)
  keepTab(page)
  record(page, 'replaceState')
}

const tabPage = (address: PageAddress) => keptTabs.get(address.route) ?? createPage(address, 0)[0]

/** Closes every page and opens this one. */
export const relaunch = <Route extends RoutePath>(route: Route, query?: QueryOf<NoInfer<Route>>) =>
  enqueue(async () => {
    const [page] = createPage(addressOf(route, query), 0)
    keptTabs.clear()
    await startOver(page)
  })

/** Shows a tab as it was left and closes what lay above the tabs. */
export const switchTab = (route: TabRoute) => enqueue(() => startOver(tabPage(addressOf(route))))

let isAllowed = (_route: RoutePath) => true

/** The page that the browser asks for, by a typed address or its history, if the user may see it now. */
function addressInBar() {
  const address = readAddress(window.location.hash)
  return address && isAllowed(address.route) ? address : undefined
}

/** Makes the stack follow the browser's history after a step back or forward. */
function followHistory() {
  const depth = historyDepth()
  if (depth === undefined) return
  const kept = stack.filter((page) => page.depth <= depth)
  const direction = kept.length < stack.length ? 'close' : 'open'
  if (kept.at(-1)?.depth !== depth) {
    const [page] = createPage(addressInBar() ?? { route: entryPagePath, query: {} }, depth, true)
    kept.push(page)
    record(page, 'replaceState')
  }
  return slide(direction, () => stack.splice(0, stack.length, ...kept))
}

/** Goes back; with nothing below, the app starts over from its entry page. */
export const goBack = (pages = 1) =>
  enqueue(async () => {
    const below = topPage.value?.depth ?? 0
    if (!below) return startOver(createPage({ route: entryPagePath, query: {} }, 0)[0])
    await travel(-Math.min(pages, below))
    await followHistory()
  })

/** The phone's back button: what lies above the page first, then the page itself, then the way back. */
const backIsTaken = () =>
  dismissTopmost() || [...(topPage.value?.backHandlers ?? [])].reverse().some((handler) => handler())

async function followBrowser() {
  const depth = historyDepth()
  const current = topPage.value?.depth ?? 0
  if (depth === undefined) {
    const address = addressInBar()
    if (!address) return travel(-1)
    window.history.replaceState({ depth: current + 1 }, '')
    if (isTabRoute(address.route)) return startOver(tabPage(address))
    record((await push(address)).page, 'replaceState')
  } else if (depth < current ? backIsTaken() : !addressInBar()) {
    await travel(current - depth)
  } else {
    await followHistory()
  }
}

window.addEventListener('popstate', () => {
  if (arrival) arrival()
  else void enqueue(followBrowser)
})

/** The first page of a run: the one in the address bar when it may show, else the given one. */
export function startPages(first: RoutePath, mayShow: (route: RoutePath) => boolean) {
  isAllowed = mayShow
  const address = addressInBar()
  const depth = historyDepth()
  const [page] = address
    ? createPage(address, depth ?? 0, depth !== undefined)
    : createPage({ route: first, query: {} }, 0)
  stack.push(page)
  keepTab(page)
  record(page, 'replaceState')
}
