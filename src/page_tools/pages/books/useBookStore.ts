/*
 * Loads the statistics of the book types, then one short page of public books for each of the
 * leading types, and returns both as one loaded value. It runs at setup and again on each
 * pull-down. The sections of the last load are kept outside it, so that a type whose request fails
 * can fall back on them.
 */
import { getBooksStatisticsByType, getPublicBooksByType } from '@/interface/books'
import { useLoaded } from '@/mixins/loaded'
import { onPullDownRefresh } from '@/shell/page'
import type { BookRecord, BookTypeStatistics } from '@contract/books'

const SECTION_COUNT = 12
const BOOKS_IN_SECTION = 6

interface Section {
  type: BookTypeStatistics
  books: BookRecord[]
}

/** The library's counters and the first books of its first types. */
export function useBookStore() {
  let shown: Section[] = []

  /** A type whose request fails keeps the books that it shows. */
  async function loadSection(type: BookTypeStatistics): Promise<Section> {
    const { bookTypeId } = type
    const page = await getPublicBooksByType({ bookTypeId, pageSize: BOOKS_IN_SECTION, pageNumber: 1 }).catch(() => null)
    // An empty `items` array counts as an answer and empties the section; a missing one falls back
    // like a failure.
    return { type, books: page?.items ?? shown.find((other) => other.type.bookTypeId === bookTypeId)?.books ?? [] }
  }

  const store = useLoaded(async () => {
    const stats = await getBooksStatisticsByType()
    if (!stats) return undefined
    shown = await Promise.all(stats.slice(0, SECTION_COUNT).map(loadSection))
    // Counted over the whole statistics, not just the 12 types shown.
    const totalPublic = stats.reduce((sum, { publicBookCount }) => sum + (publicBookCount ?? 0), 0)
    return { sections: shown, totalPublic, typeCount: stats.length }
  })

  void store.reload()
  onPullDownRefresh(store.reload)
  return store
}
