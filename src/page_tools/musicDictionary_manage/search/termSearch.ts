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

interface KeywordRun {
  text: string
  found: boolean
}

/** Splits the text into runs with the keyword's matches marked; truncates text over the limit. */
export function highlightKeyword(text: string, keyword: string, limit = Infinity): KeywordRun[] {
  const letters = [...text]
  const shown = letters.length > limit ? letters.slice(0, limit).join('') : text
  const literally = keyword.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
  const runs = keyword ? shown.split(new RegExp(`(${literally})`, 'gi')) : [shown]
  return [
    ...runs.map((run, i) => ({ text: run, found: i % 2 === 1 })),
    { text: letters.length > limit ? '...' : '', found: false },
  ].filter((run) => run.text)
}
