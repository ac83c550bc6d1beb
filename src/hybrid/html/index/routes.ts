import type { Component } from 'vue'

interface WebRoute {
  title?: string
  hasNavigationBar?: boolean
  /** Asks the server for nothing. */
  isOpen?: boolean
  /** Has blue buttons, as the pages around it. */
  isExamForm?: boolean
}

const ENTRY = '/pages/test/test'

/** A route's file is "." + its path + ".vue". */
const routes: Record<string, WebRoute> = {
  [ENTRY]: {},
  '/pages/index/index': {},
  '/pages/videoList/videoList': { hasNavigationBar: true },
  '/pages/selectFile/selectFile': { title: '文件选择', isOpen: true, isExamForm: true },
}

const files = import.meta.glob<Component>('./pages/*/*.vue', { import: 'default' })

/** The page that "#/route?query" names; the entry page for any other hash. */
export function routeOf(hash: string) {
  const [named = ''] = hash.replace(/^#\/?/, '/').split('?')
  const path = Object.hasOwn(routes, named) ? named : ENTRY
  return { ...routes[path], load: async () => files[`.${path}.vue`]!() }
}
