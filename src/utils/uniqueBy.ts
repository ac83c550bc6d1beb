/** Keeps the first item of each key. */
export function uniqueBy<Item>(items: Item[], keyOf: (item: Item) => unknown) {
  const seen = new Set()
  return items.filter((item) => !seen.has(keyOf(item)) && seen.add(keyOf(item)))
}
