import { computed, inject, onMounted, onScopeDispose, provide, watch, type ComputedRef, type InjectionKey } from 'vue'
import type { PageQuery } from '@/routeQueries'
import type { RoutePath } from '@/routes'
import { isAppShown } from './launch'
import { topPage, type PageEntry } from './pageStack'

interface PageListeners {
  scroll: Set<(top: number) => void>
  refresh: Set<() => unknown>
}

interface PageContext {
  entry: PageEntry
  isShown: ComputedRef<boolean>
  listeners: PageListeners
}

const contextKey: InjectionKey<PageContext> = Symbol('page')

/** Called by `PageFrame`, and by the web build for its only page. */
export function providePage(entry: PageEntry, isOnTop = () => topPage.value === entry) {
  const context: PageContext = {
    entry,
    isShown: computed(() => isOnTop() && isAppShown.value),
    listeners: { scroll: new Set(), refresh: new Set() },
  }
  provide(contextKey, context)
  return context
}

function useContext() {
  const context = inject(contextKey)
  if (!context) throw new Error('只能在页面中使用')
  return context
}

/** The enclosing page: its opener channel, its title and, given a route type, its typed query. */
export function usePage<Route extends RoutePath = never>() {
  const { entry, isShown } = useContext()
  return {
    route: entry.route,
    query: entry.query as PageQuery<Route>,
    depth: entry.depth,
    opener: entry.opener,
    isReopened: entry.isReopened,
    isShown,
    setTitle: (title: string) => {
      entry.title = title
    },
    /** Shows a landscape route upright. */
    setPortrait: () => {
      entry.settings = { ...entry.settings, pageOrientation: undefined }
    },
  }
}

/** At the first show and at every return, from another page or from the background. */
export function onPageShow(handler: () => unknown) {
  const { isShown } = useContext()
  onMounted(() => isShown.value && handler())
  watch(isShown, (shown) => shown && handler())
}

export function onPageHide(handler: () => unknown) {
  watch(useContext().isShown, (shown) => !shown && handler())
}

function listen<Handler>(handlers: Set<Handler>, handler: Handler) {
  handlers.add(handler)
  onScopeDispose(() => handlers.delete(handler))
}

/** The phone's back button; a handler that returns true keeps the page open. */
export const onBackPress = (handler: () => boolean | void) => listen(useContext().entry.backHandlers, handler)

export const onPageScroll = (handler: (top: number) => void) => listen(useContext().listeners.scroll, handler)

/** For routes with pull-down refresh; the spinner stays until the handler's promise is settled. */
export const onPullDownRefresh = (handler: () => unknown) => listen(useContext().listeners.refresh, handler)
