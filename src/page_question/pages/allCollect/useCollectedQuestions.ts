import { computed, reactive, ref } from 'vue'
import { lists } from '@/common/questions/addresses'
import { startPractice } from '@/common/questions/startPractice'
import { plateFields } from '@/interface/questions/currentPlate'
import { getQuestionPage, type QuestionRecord } from '@/interface/questions/practice'
import { usePagedList, type PageResult } from '@/mixins/pagedList'
import { onPageShow } from '@/shell/page'

export const tabs = [
  { id: 'all', name: '所有收藏', query: { collectionLevel: '' } },
  { id: 'today', name: '今日收藏', query: { todayCollection: '1' } },
  { id: 'important', name: '重要', query: { collectionLevel: '1' }, level: 1 },
  { id: 'veryImportant', name: '非常重要', query: { collectionLevel: '2' }, level: 2 },
] as const

const SIZE = 20
const NEWEST_FIRST = '2'
const OLDEST_FIRST = '3'

/** The collected questions in four tabs, each with an order of its own. */
export function useCollectedQuestions(category = 'all') {
  const tab = ref(tabs.find(({ id }) => id === category) ?? tabs[0])
  const sortTypes = reactive<Record<string, string>>({})
  const sortType = computed(() => sortTypes[tab.value.id] ?? NEWEST_FIRST)
  const filter = computed(() => ({ ...tab.value.query, sortType: sortType.value }))

  /** Questions that left the list meanwhile have moved the others up: what follows begins where the list ends now. */
  async function load(next: number, size: number): Promise<PageResult<QuestionRecord> | undefined> {
    const page = next === 1 ? 1 : Math.floor(items.value.length / size) + 1
    const data = await getQuestionPage(lists.collected, { page: String(page), size, ...plateFields(), ...filter.value })
    return data && { items: data.list, isLast: page * size >= data.totalRows, total: data.totalRows }
  }

  const { items, state, isFinished, loadMore, reload } = usePagedList({ load, keyOf: ({ id }) => id, size: SIZE })

  function show(id: string) {
    if (id === tab.value.id) return
    tab.value = tabs.find((one) => one.id === id)!
    void reload()
  }

  function turnRound() {
    sortTypes[tab.value.id] = sortType.value === NEWEST_FIRST ? OLDEST_FIRST : NEWEST_FIRST
    void reload()
  }

  /** The page that opens tells of every star that changes there. */
  async function open(place: number) {
    const channel = await startPractice('collectedReview', {
      ...filter.value,
      topicId: items.value[place]!.id,
      topicIndex: place,
    })
    channel.on<{ id: number; level: number }>('collectionLevel', ({ id, level }) => {
      items.value = items.value.map((one) => (one.id === id ? { ...one, collectionLevel: level } : one))
    })
  }

  const isStillHere = ({ collectionLevel }: QuestionRecord) =>
    'level' in tab.value ? Number(collectionLevel) === tab.value.level : Number(collectionLevel) !== 0

  onPageShow(() => {
    const left = items.value.filter(isStillHere)
    if (left.length === items.value.length) return
    items.value = left
    void loadMore()
  })

  void reload()
  const isOldestFirst = computed(() => sortType.value === OLDEST_FIRST)
  return { tab, isOldestFirst, items, state, isFinished, loadMore, reload, show, turnRound, open }
}
