/*
 * Lists the user's collected questions by tab and keeps the list in step with changes made on the
 * practice page. The tab and its sort order form the filter, which is used both to load pages and
 * to open practice, so both ask for the same selection. Star changes are first recorded on the
 * listed items; those that no longer fit the tab are dropped when this page is shown again.
 */
import { computed, reactive, ref } from 'vue'
import { listPaths } from '@/common/questions/practiceRoutes'
import { startPractice } from '@/common/questions/startPractice'
import { plateFields } from '@/interface/questions/currentPlate'
import { getQuestionPage } from '@/interface/questions/practice'
import { usePagedList, type PageResult } from '@/mixins/pagedList'
import { onPageShow } from '@/shell/page'
import type { QuestionRecord } from '@contract/questions/records'

export const tabs = [
  { id: 'all', name: '所有收藏', query: { collectionLevel: '' } },
  { id: 'today', name: '今日收藏', query: { todayCollection: '1' } },
  { id: 'important', name: '重要', query: { collectionLevel: '1' }, level: 1 },
  { id: 'veryImportant', name: '非常重要', query: { collectionLevel: '2' }, level: 2 },
] as const

const SIZE = 20
const NEWEST_FIRST = '2'
const OLDEST_FIRST = '3'

/** The collected questions in four tabs, each with its own sort order. */
export function useCollectedQuestions(category = 'all') {
  // An unknown category falls back to the first tab.
  const tab = ref(tabs.find(({ id }) => id === category) ?? tabs[0])
  const sortTypes = reactive<Record<string, string>>({})
  const sortType = computed(() => sortTypes[tab.value.id] ?? NEWEST_FIRST)
  const filter = computed(() => ({ ...tab.value.query, sortType: sortType.value }))

  /** Removing questions shifts the server's pages, so the next page is computed from the list's length. */
  async function load(next: number, size: number): Promise<PageResult<QuestionRecord> | undefined> {
    // If 5 of 40 questions were removed, 35 remain and page 2 is requested again; page 3 would
    // skip the five that moved up.
    const page = next === 1 ? 1 : Math.floor(items.value.length / size) + 1
    const data = await getQuestionPage(listPaths.collected, {
      page: String(page),
      size,
      ...plateFields(),
      ...filter.value,
    })
    // Uses the page actually requested, which can be lower than next.
    return data && { items: data.list, isLast: page * size >= data.totalRows, total: data.totalRows }
  }

  const { items, state, footer, loadMore, reload } = usePagedList({ load, keyOf: ({ id }) => id, size: SIZE })

  function show(id: string) {
    if (id === tab.value.id) return
    tab.value = tabs.find((one) => one.id === id)!
    void reload()
  }

  function toggleSortOrder() {
    // Stored under the tab's id, so the other tabs keep their order.
    sortTypes[tab.value.id] = sortType.value === NEWEST_FIRST ? OLDEST_FIRST : NEWEST_FIRST
    void reload()
  }

  /** The opened page reports star changes back to this list. */
  async function open(index: number) {
    const channel = await startPractice('collectedReview', {
      ...filter.value,
      topicId: items.value[index]!.id,
      topicIndex: index,
    })
    channel.on<{ id: number; level: number }>('collectionLevel', ({ id, level }) => {
      // Only the level changes here. The row stays in the list until the page is shown again, even
      // if it no longer fits the tab.
      items.value = items.value.map((one) => (one.id === id ? { ...one, collectionLevel: level } : one))
    })
  }

  // A tab with a level keeps only that level; the other two keep whatever is still collected, that
  // is, any level but 0.
  const matchesTab = ({ collectionLevel }: QuestionRecord) =>
    'level' in tab.value ? Number(collectionLevel) === tab.value.level : Number(collectionLevel) !== 0

  onPageShow(() => {
    const remaining = items.value.filter(matchesTab)
    // With nothing removed, returning early saves a request each time the page is shown.
    if (remaining.length === items.value.length) return
    items.value = remaining
    // Fills the gap that the removed rows left.
    void loadMore()
  })

  void reload()
  const isOldestFirst = computed(() => sortType.value === OLDEST_FIRST)
  return { tab, isOldestFirst, items, state, footer, reload, show, toggleSortOrder, open }
}
