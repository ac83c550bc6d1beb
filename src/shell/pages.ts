import { defineAsyncComponent, type Component } from 'vue'
import type { RoutePath } from '@/routes'
import EmptyPage from './EmptyPage.vue'
import PageFailure from './PageFailure.vue'
import PageSkeleton from './PageSkeleton.vue'

type Loader = () => Promise<Component>

let loaders: Record<string, Loader> = {}
const components = new Map<RoutePath, Component>()

/** Registers the lazy loaders of all pages, keyed by source path. */
export const definePages = (files: Record<string, Loader>) => {
  loaders = files
}

export function pageComponent(route: RoutePath) {
  const load = loaders[`./${route}.vue`]
  if (!load) return EmptyPage
  if (!components.has(route)) {
    components.set(
      route,
      defineAsyncComponent({
        loader: load,
        loadingComponent: PageSkeleton,
        errorComponent: PageFailure,
        delay: 150,
        onError: (_error, _retry, fail) => {
          components.delete(route)
          fail()
        },
      }),
    )
  }
  return components.get(route)!
}
