/** The newest query first, none twice. */
export const withQuery = (history: string[], query: string, limit: number) =>
  [query, ...history.filter((one) => one !== query)].slice(0, limit)
