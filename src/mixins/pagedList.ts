import { ref, shallowRef } from 'vue'

/** One page of a list whose server tells how long the list is. */
export interface PageResult<Item> {
  items: Item[]
  isLast: boolean
  total?: number
}

type Key = string | number

interface PagedList<Item> {
  /** Nothing when the session has ended: the list then stops quietly. A bare list ends with a page that isn't full. */
  load: (page: number, size: number) => Promise<Item[] | PageResult<Item> | undefined>
  keyOf: (item: Item) => Key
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
      const result = Array.isArray(loaded) ? { items: loaded, isLast: loaded.length < size } : loaded
      const known = new Set(page ? items.value.map(keyOf) : [])
      const fresh = result.items.filter((item) => !known.has(keyOf(item)) && known.add(keyOf(item)))
      items.value = page ? [...items.value, ...fresh] : fresh
      page += 1
      isFinished.value = result.isLast
      total.value = result.total ?? items.value.length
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
