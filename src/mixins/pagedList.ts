import { ref, shallowRef } from 'vue'

/** One page of a list, for endpoints that report the total or the last page. */
export interface PageResult<Item> {
  items: Item[]
  isLast: boolean
  total?: number
}

type Key = string | number

interface PagedList<Item> {
  /** Resolves to undefined when the session has ended. For a plain array, a short page is the last one. */
  load: (page: number, size: number) => Promise<Item[] | PageResult<Item> | undefined>
  keyOf: (item: Item) => Key
  size?: number
}

/** An infinite list. The latest query wins, `loadMore` retries a failed page, and duplicates are dropped by key. */
export function usePagedList<Item>({ load, keyOf, size = 10 }: PagedList<Item>) {
  const items = shallowRef<Item[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const isFinished = ref(false)
  const total = ref(0)
  let page = 0
  let query = 0
  let isLoading = false

  async function loadNext(queryId: number) {
    isLoading = true
    state.value = 'loading'
    try {
      const loaded = await load(page + 1, size)
      if (queryId !== query || loaded === undefined) return
      const result = Array.isArray(loaded) ? { items: loaded, isLast: loaded.length < size } : loaded
      const known = new Set(page ? items.value.map(keyOf) : [])
      const fresh = result.items.filter((item) => !known.has(keyOf(item)) && known.add(keyOf(item)))
      items.value = page ? [...items.value, ...fresh] : fresh
      page += 1
      isFinished.value = result.isLast
      total.value = result.total ?? items.value.length
      state.value = 'ready'
    } catch {
      if (queryId === query) state.value = 'failed'
    } finally {
      if (queryId === query) isLoading = false
    }
  }

  const loadMore = async () => {
    if (!isLoading && !isFinished.value) await loadNext(query)
  }

  /** Reloads from page 1. With `keep`, the current items stay until it arrives. */
  const reload = (keep = false) => {
    query += 1
    page = 0
    isFinished.value = false
    if (!keep) items.value = []
    return loadNext(query)
  }

  /** Replaces the item with a copy that has the changed fields; an unknown key is ignored. */
  function update(key: Key, change: Partial<Item> | ((item: Item) => Partial<Item>)) {
    items.value = items.value.map((item) =>
      keyOf(item) === key ? { ...item, ...(typeof change === 'function' ? change(item) : change) } : item,
    )
  }

  function remove(key: Key) {
    const remaining = items.value.filter((item) => keyOf(item) !== key)
    total.value -= items.value.length - remaining.length
    items.value = remaining
  }

  return { items, state, isFinished, total, loadMore, reload, update, remove }
}
