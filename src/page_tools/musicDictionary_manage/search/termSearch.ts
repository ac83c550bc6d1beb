import type { TermEntry } from '@contract/music/terms'

export function findEntries(entries: TermEntry[], keyword: string, category: string) {
  const wanted = keyword.toLowerCase()
  return entries.filter(
    (entry) =>
      (!category || entry.category === category) &&
      [entry.title, entry.brief ?? '', ...(entry.tags ?? [])].some((text) => text.toLowerCase().includes(wanted)),
  )
}

/** How many results each category has, in the order in which the categories first occur. */
export function countByCategory(results: TermEntry[]) {
  const counts = new Map<string, number>()
  results.forEach(({ category }) => counts.set(category, (counts.get(category) ?? 0) + 1))
  return counts
}
