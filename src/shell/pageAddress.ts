import { isRoutePath, type RoutePath } from '@/routes'

export type Query = Record<string, string>
export type QueryValues = Record<string, string | number | boolean | undefined | null>

export interface PageAddress {
  route: RoutePath
  query: Query
}

/** Stringifies the values and omits null and undefined. */
export const plainQuery = (values: QueryValues = {}): Query =>
  Object.fromEntries(
    Object.entries(values)
      .filter(([, value]) => value !== undefined && value !== null)
      .map(([key, value]) => [key, String(value)]),
  )

export function writeAddress({ route, query }: PageAddress) {
  const text = new URLSearchParams(query).toString()
  return `#/${route}${text && `?${text}`}`
}

/** Reads "#/route?key=value"; undefined for a route that the app doesn't have. */
export function readAddress(hash: string): PageAddress | undefined {
  const [path = '', text = ''] = hash.replace(/^#?\/?/, '').split(/\?(.*)/s)
  return isRoutePath(path) ? { route: path, query: Object.fromEntries(new URLSearchParams(text)) } : undefined
}
