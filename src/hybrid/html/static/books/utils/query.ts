export type Params = Record<string, string | number | boolean | null | undefined>

/** With its "?"; keys without a value are left out. */
export function queryOf(params: Params) {
  const pairs = Object.entries(params)
    .filter(([, value]) => (value ?? '') !== '')
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value!)}`)
  return pairs.length ? `?${pairs.join('&')}` : ''
}

/** Gives the page's address another query without loading it. */
export const writeQuery = (params: Params, replace = true) =>
  history[replace ? 'replaceState' : 'pushState'](null, '', location.pathname + queryOf(params) + location.hash)
