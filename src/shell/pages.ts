import { shallowReactive, type Component } from 'vue'
import type { RoutePath } from '@/routes'
import { whenIdle } from './idle'

/** Lazy loaders of pages, keyed by source path. */
type Loaders = Record<string, () => Promise<unknown>>

interface PageSources {
  /** Known to the entry, so that they need not wait for the list of all pages. */
  firstScreens: Loaders
  loadAll: () => Promise<{ default: Loaders }>
}

let sources: PageSources
const components = shallowReactive(new Map<RoutePath, Component>())

export const definePages = (pageSources: PageSources) => {
  sources = pageSources
}

/** Undefined until the page is loaded. */
export const pageComponent = (route: RoutePath) => components.get(route)

/** Vite asks for a chunk's style sheet only once, so after a failure the page would come without its styles. */
const failedStyleSheets = new Set<HTMLLinkElement>()
document.addEventListener(
  'error',
  ({ target }) => target instanceof HTMLLinkElement && target.rel === 'stylesheet' && failedStyleSheets.add(target),
  true,
)

function retryStyleSheets() {
  for (const link of failedStyleSheets) link.replaceWith(link.cloneNode())
  failedStyleSheets.clear()
}

/** Fetches a page's chunk; rejects when that fails. */
export async function loadPage(route: RoutePath) {
  retryStyleSheets()
  const file = `./${route}.vue`
  const load =
    sources.firstScreens[file] ?? (await sources.loadAll()).default[file] ?? (() => import('./EmptyPage.vue'))
  components.set(route, ((await load()) as { default: Component }).default)
}

/** Fetches, in an idle moment, a page that is likely to be opened. A failure shows once it is. */
export const preloadPage = (route: RoutePath) => whenIdle().then(() => loadPage(route).catch(() => undefined))
