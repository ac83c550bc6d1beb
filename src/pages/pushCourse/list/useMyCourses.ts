/*
 * Keeps a filtered, paged list of courses together with the counts shown on its tabs. Typing goes
 * from keyword to filter.title after a pause, and watchers on the filter then reload the list, the
 * counts or both. A timer looks for pending courses that have changed state on the server. refresh
 * brings list and counts up to date and tells the rest of the app.
 */
import { watchDebounced } from '@vueuse/core'
import { computed, reactive, ref, watch } from 'vue'
import { listOwnCourses } from '@/interface/courseAuthoring'
import { useLoaded } from '@/mixins/loaded'
import { usePagedList } from '@/mixins/pagedList'
import { useTimers } from '@/mixins/timers'
import { emitAppEvent } from '@/shell/appEvents'
import { ReviewState, type CourseInfo } from '@contract/courses'
import { reviewStates } from './reviewStates'

/**
 * Stands for no restriction; 0 cannot, because it is the format of single videos.
 */
export const ALL = -1

const TYPING_PAUSE = 300
const REVIEW_POLL = 3000

/** The teacher's courses under a filter, and the counts of the tabs, which follow only keyword and category. */
export function useMyCourses() {
  const keyword = ref('')
  const filter = reactive({ title: '', specialID: 0, state: ALL, format: ALL })
  const orNone = (value: number) => (value === ALL ? undefined : value)

  // One row is enough for the counts, which read only the totals; the list overrides page and
  // size, since its fields are spread last.
  const ask = (fields: Parameters<typeof listOwnCourses>[0]) =>
    listOwnCourses({ specialID: filter.specialID, title: filter.title, page: 1, size: 1, ...fields })

  const list = usePagedList<CourseInfo>({
    load: async (page, size) =>
      (await ask({ page, size, sortType: 2, isPublish: orNone(filter.state), isAssemble: orNone(filter.format) }))
        ?.list,
    keyOf: ({ id }) => id,
  })

  const counts = useLoaded(async () => {
    // Replies keep the order of the requests, so byState[place] belongs to the state at the same
    // place in reviewStates.
    const [all, ...byState] = await Promise.all([
      ask({}),
      ...reviewStates.map(({ state }) => ask({ isPublish: state })),
    ])
    return (
      all && { ...all, ofState: new Map(reviewStates.map(({ state }, place) => [state, byState[place]?.totalRows])) }
    )
  })

  // Shows 0 until a count has arrived.
  const tab = (id: number, label: string, count?: number) => ({ id, name: `${label}(${count ?? 0})` })
  const stateTabs = computed(() => [
    tab(ALL, '全部视频', counts.data.value?.totalRows),
    ...reviewStates.map(({ state, label }) => tab(state, label, counts.data.value?.ofState.get(state))),
  ])
  const formatTabs = computed(() => [
    tab(1, '合集', counts.data.value?.isAssembleTotal),
    tab(0, '单影片', counts.data.value?.noAssembleTotal),
  ])

  function refresh() {
    void Promise.all([list.refresh(), counts.reload()])
    emitAppEvent('coursesChanged')
  }

  watchDebounced(keyword, () => (filter.title = keyword.value), { debounce: TYPING_PAUSE })
  // Watching the reactive object covers all its fields, and immediate makes the first load.
  watch(filter, () => list.reload(), { immediate: true })
  // State and format are left out, because the counts do not depend on them.
  watch([() => filter.title, () => filter.specialID], () => counts.reload(), { immediate: true })

  // A review ends without the teacher doing anything.
  useTimers().every(REVIEW_POLL, async () => {
    const waiting = counts.data.value?.ofState.get(ReviewState.pending)
    // Asks the server only while the counts or the loaded rows show something pending.
    if (!waiting && !list.items.value.some(({ isPublish }) => isPublish === ReviewState.pending)) return
    const reply = await ask({ isPublish: ReviewState.pending }).catch(() => undefined)
    // With 2 waiting, a reply of 1 refreshes and a reply of 2 does not. If a row looks pending
    // while the count is 0 or unknown, any reply refreshes, to bring the two into line. A failed
    // request just waits for the next round.
    if (reply && (reply.totalRows !== waiting || !waiting)) refresh()
  })

  return { keyword, filter, list, stateTabs, formatTabs, refresh }
}
