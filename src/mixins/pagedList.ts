import { computed, ref, shallowRef } from 'vue'
import { useLineBack } from '@/shell/lineBack'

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

/**
 * An infinite list. The latest query wins, and duplicates are dropped by key. A failed page is loaded by `loadMore`, or as
 * soon as the line is back.
 */
export function usePagedList<Item>({ load, keyOf, size = 10 }: PagedList<Item>) {
  const items = shallowRef<Item[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const isFinished = ref(false)
  const total = ref(0)
  /** The pages to load next: several when a long list is refreshed. */
  let next = { first: 1, last: 1 }
  let query = 0
  let isLoading = false

  async function loadNext() {
    const [queryId, { first, last }] = [query, next]
    isLoading = true
    state.value = 'loading'
    try {
      const numbers = Array.from({ length: last - first + 1 }, (_, place) => first + place)
      const loaded = await Promise.all(numbers.map((page) => load(page, size)))
      if (queryId !== query || !loaded.every((one) => one !== undefined)) return
      const pages = loaded.map((one) => (Array.isArray(one) ? { items: one, isLast: one.length < size } : one))
      const known = new Set(first > 1 ? items.value.map(keyOf) : [])
      const fresh = pages
        .flatMap((page) => page.items)
        .filter((item) => !known.has(keyOf(item)) && known.add(keyOf(item)))
      items.value = first > 1 ? [...items.value, ...fresh] : fresh
      next = { first: last + 1, last: last + 1 }
      const { isLast, total: reported }: PageResult<Item> = pages.at(-1)!
      isFinished.value = isLast
      total.value = reported ?? items.value.length
      state.value = 'ready'
    } catch {
      if (queryId === query) state.value = 'failed'
    } finally {
      if (queryId === query) isLoading = false
    }
  }

  const loadMore = async () => {
    if (!isLoading && !isFinished.value) await loadNext()
  }

  useLineBack(() => state.value === 'failed' && loadMore())

  function startAnew(last: number) {
    query += 1
    next = { first: 1, last }
    isFinished.value = false
    return loadNext()
  }

  /** Reloads from page 1. With `keep`, the current items stay until it arrives. */
  const reload = (keep = false) => {
    if (!keep) items.value = []
    return startAnew(1)
  }

  /** Loads again all pages that are shown, so that who has scrolled down keeps the place. */
  const refresh = () => startAnew(next.first > 1 ? next.first - 1 : next.last)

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

  /** The props of its `ListFooter`. */
  const footer = computed(() => ({
    state: state.value,
    isFinished: isFinished.value,
    count: items.value.length,
    onMore: loadMore,
  }))

  return { items, state, isFinished, total, footer, loadMore, reload, refresh, update, remove }
}
