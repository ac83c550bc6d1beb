import { ref, shallowRef } from 'vue'

/** One page of a list whose server tells how long the list is. */
export interface Portion<Item> {
  items: Item[]
  isLast: boolean
  total?: number
}

interface PagedList<Item> {
  /** Nothing when the session has ended: the list then stops quietly. A bare list ends with a page that isn't full. */
  load: (page: number, size: number) => Promise<Item[] | Portion<Item> | undefined>
  keyOf: (item: Item) => string | number
  size?: number
}

/**
 * A list that grows page by page. The latest query wins, a failed page is asked for again, and what comes twice
 * shows once.
 */
export function usePagedList<Item>({ load, keyOf, size = 10 }: PagedList<Item>) {
  const items = shallowRef<Item[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const isFinished = ref(false)
  const total = ref(0)
  let page = 0
  let query = 0
  let isLoading = false

  async function loadNext(own: number) {
    isLoading = true
    state.value = 'loading'
    try {
      const loaded = (await load(page + 1, size)) ?? []
      if (own !== query) return
      const portion = Array.isArray(loaded) ? { items: loaded, isLast: loaded.length < size } : loaded
      const known = new Set(page ? items.value.map(keyOf) : [])
      const fresh = portion.items.filter((item) => !known.has(keyOf(item)) && known.add(keyOf(item)))
      items.value = page ? [...items.value, ...fresh] : fresh
      page += 1
      isFinished.value = portion.isLast
      total.value = portion.total ?? items.value.length
      state.value = 'ready'
    } catch {
      if (own === query) state.value = 'failed'
    } finally {
      if (own === query) isLoading = false
    }
  }

  const loadMore = async () => {
    if (!isLoading && !isFinished.value) await loadNext(query)
  }

  /** Starts over: with `keep`, what shows stays until the first page arrives. */
  const reload = (keep = false) => {
    query += 1
    page = 0
    isFinished.value = false
    if (!keep) items.value = []
    return loadNext(query)
  }

  return { items, state, isFinished, total, loadMore, reload }
}
