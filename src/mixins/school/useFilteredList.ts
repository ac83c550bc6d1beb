import { computed, ref } from 'vue'
import { showToast } from '@/shell/feedback'
import { onPageShow } from '@/shell/page'
import { usePagedList } from '../pagedList'

/** A paged list of tests or rooms under the four filters of their time status. */
export function useFilteredList<Item>(
  load: (filter: number, page: number, size: number) => Promise<Item[] | undefined>,
  keyOf: (item: Item) => number,
) {
  const filter = ref(0)
  /** Whoever has seen the end of the list isn't told of it again at each return. */
  let knowsEnd = false
  const list = usePagedList({
    keyOf,
    async load(page, size) {
      const [asked, isKnown] = [filter.value, knowsEnd]
      const items = await load(asked, page, size)
      if (items?.length === 0 && asked === filter.value && !isKnown) showToast('没有更多了')
      return items
    },
  })

  /** Loads the first page; the rows of the same filter stay meanwhile. */
  function show(chosen = filter.value) {
    const isSame = chosen === filter.value
    filter.value = chosen
    return list.reload(isSame)
  }

  /** Stays so while the list is loaded again. */
  const hasNone = computed<boolean>((had) => {
    const isKnown = had ? list.state.value !== 'failed' : list.state.value === 'ready'
    return isKnown && filter.value === 0 && !list.items.value.length
  })

  onPageShow(() => {
    knowsEnd = list.isFinished.value
    void list.refresh()
    knowsEnd = false
  })
  return { ...list, filter, hasNone, show }
}
