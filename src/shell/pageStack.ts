import { computed, nextTick, reactive, shallowReactive, watch } from 'vue'
import type { QueryOf } from '@/routeQueries'
import { entryPagePath, isTabRoute, routes, type RoutePath, type RouteSettings, type TabRoute } from '@/routes'
import { closeActionSheet } from './feedback'
import { dismissTopOverlay, topOverlay } from './overlays'
import { readAddress, plainQuery, writeAddress, type PageAddress, type Query, type QueryValues } from './pageAddress'
import { createChannel, type PageChannel } from './pageChannel'
import { runPageTransition } from './pageTransition'

export interface PageEntry {
  id: number
  route: RoutePath
  query: Query
  settings: RouteSettings
  /** Position in the stack, also stored in `history.state`. */
  depth: number
  opener: PageChannel
  title: string
  backHandlers: Set<() => boolean | void>
  /** The page was recreated from the browser history, e.g. after a reload. */
  isReopened: boolean
}

interface HistoryState {
  depth?: number
  isGuard?: boolean
  tab?: number
}

const stack = shallowReactive<PageEntry[]>([])
const cachedTabs = shallowReactive(new Map<RoutePath, PageEntry>())

export const topPage = computed(() => stack.at(-1))
/** Mounted pages: the stack plus the cached tabs. Their order never changes, since a moved element loses its scrolling. */
export const livePages = computed(() => [...new Set([...cachedTabs.values(), ...stack])].sort((a, b) => a.id - b.id))

const cacheTab = (page: PageEntry) => isTabRoute(page.route) && cachedTabs.set(page.route, page)
const historyState = () => (window.history.state ?? {}) as HistoryState
const historyDepth = () => historyState().depth

/** Tells the browser's tabs apart. The history keeps it through a reload. */
export const tab = historyState().tab ?? Date.now()

let lastId = 0

export function createPage(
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

/** Navigations run one at a time, in call order. */
let queue: Promise<unknown> = Promise.resolve()

function enqueue<T>(step: () => T | Promise<T>) {
  const run = queue.then(step)
  queue = run.catch(() => undefined)
  return run
}

let resolveHistoryGo: (() => void) | undefined

/** `history.go` that resolves on `popstate`, or after a timeout. */
function historyGo(steps: number) {
  if (!steps) return Promise.resolve()
  return new Promise<void>((resolve) => {
    const timer = setTimeout(() => resolveHistoryGo?.(), 3000)
    resolveHistoryGo = () => {
      clearTimeout(timer)
      resolveHistoryGo = undefined
      resolve()
    }
    window.history.go(steps)
  })
}

/**
 * On a first page the back button would leave the app unannounced, so an overlay or a back handler there adds a guard:
 * a second history entry for the same page. It stays until the next navigation.
 */
let isOnGuard = false

const backReceiver = () => topOverlay.value || (topPage.value?.backHandlers.size && topPage.value)

function addGuard() {
  if (isOnGuard || !backReceiver() || topPage.value?.depth !== 0) return
  window.history.pushState({ depth: 0, isGuard: true, tab }, '')
  isOnGuard = true
}

watch(backReceiver, () => enqueue(addGuard))

async function leaveGuard(steps = 1) {
  if (isOnGuard) await historyGo(-steps)
  isOnGuard = false
}

function writeHistory(page: PageEntry, how: 'pushState' | 'replaceState') {
  const url = `${window.location.pathname}${window.location.search}${writeAddress(page)}`
  window.history[how]({ depth: page.depth, tab }, '', url)
}

const addressOf = (route: RoutePath, values?: QueryValues): PageAddress => ({ route, query: plainQuery(values) })

async function push(address: PageAddress) {
  const [page, channel] = createPage(address, (topPage.value?.depth ?? -1) + 1)
  await runPageTransition(page.settings.animationType === 'none' ? undefined : 'open', () => stack.push(page))
  return { page, channel }
}

/** Opens a page on top; returns the channel to it. */
export const openPage = <Route extends RoutePath>(route: Route, query?: QueryOf<NoInfer<Route>>) =>
  enqueue(async () => {
    const { page, channel } = await push(addressOf(route, query))
    writeHistory(page, isOnGuard ? 'replaceState' : 'pushState')
    isOnGuard = false
    return channel
  })

/**
 * Waits for a reply that decides what opens, and hands it to `open`. If the user has moved to another page meanwhile,
 * nothing opens.
 */
export async function openAfter<Reply, Result>(reply: Promise<Reply>, open: (reply: Reply) => Result) {
  const asking = topPage.value
  const answer = await reply
  // A navigation that the user has begun counts too.
  await queue
  if (topPage.value === asking) return open(answer)
}

/** Opens a route given as untrusted text (link, banner, task); resolves to whether the route exists. */
export async function openLink(link: string, values?: QueryValues) {
  const address = readAddress(link)
  if (!address) return false
  const { route, query } = address
  await (isTabRoute(route) ? switchTab(route) : openPage(route, { ...query, ...values }))
  return true
}

export const replacePage = <Route extends RoutePath>(route: Route, query?: QueryOf<NoInfer<Route>>) =>
  enqueue(async () => {
    await leaveGuard()
    const address = addressOf(route, query)
    const depth = topPage.value?.depth ?? 0
    const [page, channel] = createPage(address, depth)
    stack.splice(-1, 1, page)
    cacheTab(page)
    writeHistory(page, 'replaceState')
    addGuard()
    return channel
  })

async function resetStack(page: PageEntry) {
  await leaveGuard()
  await historyGo(-(historyDepth() ?? 0))
  closeActionSheet()
  stack.splice(0, stack.length, page)
  cacheTab(page)
  writeHistory(page, 'replaceState')
  addGuard()
}

const tabPage = (address: PageAddress) => cachedTabs.get(address.route) ?? createPage(address, 0)[0]

/** Closes every page and opens this one. Does nothing in a local web page, which is not in the stack. */
export const relaunch = <Route extends RoutePath>(route: Route, query?: QueryOf<NoInfer<Route>>) =>
  enqueue(async () => {
    if (!stack.length) return
    const [page] = createPage(addressOf(route, query), 0)
    cachedTabs.clear()
    await resetStack(page)
  })

/** Switches to a tab, keeping its state, and closes all other pages. */
export const switchTab = (route: TabRoute) => enqueue(() => resetStack(tabPage(addressOf(route))))

let isAllowed = (_route: RoutePath) => true
let firstScreen = () => entryPagePath

/** The page in the address bar, if the user may open it. */
function currentAddress() {
  const address = readAddress(window.location.hash)
  return address && isAllowed(address.route) ? address : undefined
}

/** Syncs the stack with the browser history after back or forward. */
function syncWithHistory() {
  const depth = historyDepth()
  if (depth === undefined) return
  const kept = stack.filter((page) => page.depth <= depth)
  const direction = kept.length < stack.length ? 'close' : 'open'
  if (kept.at(-1)?.depth !== depth) {
    const [page] = createPage(currentAddress() ?? { route: firstScreen(), query: {} }, depth, true)
    kept.push(page)
    writeHistory(page, 'replaceState')
  }
  return runPageTransition(direction, () => stack.splice(0, stack.length, ...kept))
}

/** Goes back; with nothing below, the app starts over from its entry page. */
export function goBack(pages = 1) {
  const from = topPage.value
  return enqueue(async () => {
    // A double tap asks twice before the page has closed.
    if (from && !stack.includes(from)) return
    const below = topPage.value?.depth ?? 0
    if (!below) return resetStack(tabPage({ route: firstScreen(), query: {} }))
    await historyGo(-Math.min(pages, below))
    await syncWithHistory()
    addGuard()
  })
}

/** Offers a back press to overlays, then to the page's handlers; true if one of them consumed it. */
const handleBackPress = () =>
  dismissTopOverlay() || [...(topPage.value?.backHandlers ?? [])].reverse().some((handler) => handler())

/** The system bar's arrow does what the phone's back button does. */
export const pressBack = () => handleBackPress() || goBack()

/** Back from the guard is a back press; if nothing consumes it, it goes on to where the user came from. */
async function crossGuard() {
  const wasOnGuard = isOnGuard
  isOnGuard = historyState().isGuard === true
  if (isOnGuard || !wasOnGuard) return
  if (!handleBackPress()) return window.history.back()
  await nextTick()
  if (!backReceiver()) return
  await historyGo(1)
  isOnGuard = true
}

async function handlePopState() {
  const depth = historyDepth()
  const current = topPage.value?.depth ?? 0
  if (depth === undefined) {
    const address = currentAddress()
    if (!address) return historyGo(-1)
    if (isOnGuard) {
      await leaveGuard(2)
      window.history.pushState(null, '')
    }
    window.history.replaceState({ depth: current + 1 }, '')
    if (isTabRoute(address.route)) return resetStack(tabPage(address))
    writeHistory((await push(address)).page, 'replaceState')
  } else if (depth === 0 && current === 0) {
    return crossGuard()
  } else if (depth < current ? handleBackPress() : !currentAddress()) {
    await historyGo(current - depth)
  } else {
    await syncWithHistory()
  }
  addGuard()
}

/** Opens the first page: the one in the address bar if allowed, otherwise `first`. */
export function startPages(first: () => RoutePath, canOpen: (route: RoutePath) => boolean) {
  firstScreen = first
  isAllowed = canOpen
  window.addEventListener('popstate', () => {
    if (resolveHistoryGo) resolveHistoryGo()
    else void enqueue(handlePopState)
  })
  const address = currentAddress()
  const depth = historyDepth()
  const [page] = address
    ? createPage(address, depth ?? 0, depth !== undefined)
    : createPage({ route: first(), query: {} }, 0)
  stack.push(page)
  cacheTab(page)
  isOnGuard = historyState().isGuard === true
  if (isOnGuard) void enqueue(() => resetStack(page))
  else writeHistory(page, 'replaceState')
}
