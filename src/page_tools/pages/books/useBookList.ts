import { computed, ref } from 'vue'
import { getBookTypes } from '@/interface/books'
import { useLoaded } from '@/mixins/loaded'
import { usePagedList, type PageResult } from '@/mixins/pagedList'
import { onPullDownRefresh, usePage } from '@/shell/page'
import type { BookRecord } from '@contract/books'

export const ALL_TYPES = 0

interface BookSource {
  fetchAll: () => Promise<BookRecord[] | undefined>
  fetchByType: (query: {
    bookTypeId: number
    pageSize: number
    pageNumber: number
  }) => Promise<PageResult<BookRecord> | undefined>
}

/** The books of the page's selected type, page by page; those of all types come in one list. */
export function useBookList({ fetchAll, fetchByType }: BookSource) {
  const { query } = usePage<'page_tools/pages/books/my' | 'page_tools/pages/books/public-list'>()
  const selectedTypeId = ref(Number(query.typeId) || ALL_TYPES)
  const loadedTypes = useLoaded(getBookTypes)
  const types = computed(() => loadedTypes.data.value ?? [])

  const list = usePagedList<BookRecord>({
    size: 20,
    keyOf: ({ id }) => id,
    async load(pageNumber, pageSize) {
      const bookTypeId = selectedTypeId.value
      if (bookTypeId !== ALL_TYPES) return fetchByType({ bookTypeId, pageSize, pageNumber })
      const items = await fetchAll()
      return items && { items, isLast: true }
    },
  })

  function switchType(typeId: number) {
    selectedTypeId.value = typeId
    void list.reload()
  }

  /** The shown books stay until the new ones arrive. Types that could not be loaded are asked for again. */
  const refresh = () => Promise.all([list.reload(true), loadedTypes.data.value ?? loadedTypes.reload()])

  void refresh()
  onPullDownRefresh(refresh)

  return { ...list, types, selectedTypeId, switchType, refresh }
}

export type BookList = ReturnType<typeof useBookList>
