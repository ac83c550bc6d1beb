/*
 * Feeds the timeline from two sources: a paged list in the selected order, and a random sample
 * that replaces the list's items. Each filter change goes through loadMusicHistory, which marks
 * the shown events as outdated and reloads from the start. Both sources clear that mark when they
 * succeed, and filterVersion keeps a late sample from overwriting events of a newer filter.
 */
import { computed, ref, watch } from 'vue'
import { getMusicHistoryPage, getRandomEvents } from '@/interface/music'
import { usePagedList } from '@/mixins/pagedList'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { errorText } from '@/utils/errorText'
import type { Culture } from './periods'
import { readEvents, type TimelineEvent } from './timelineEvents'
import { useHistoryFilter } from './useHistoryFilter'

const PAGE_SIZE = 3
const REFRESH_PAUSE = 500

/** The events of the selected period in chronological order, or a random sample of them. */
export function useMusicHistory(query: { period?: string; culture?: string }) {
  const { filter, chooseCulture, ...choice } = useHistoryFilter(query)
  const { currentCulture, currentPeriod, sortOrder } = choice

  const list = usePagedList<TimelineEvent>({ load: getMusicHistory, keyOf: ({ key }) => key, size: PAGE_SIZE })
  const currentEvents = list.items
  const isRefreshing = ref(false)
  const isLoading = computed(() => isRefreshing.value || list.state.value === 'loading')

  async function getMusicHistory(page: number, size: number) {
    try {
      const read = readEvents(await getMusicHistoryPage(filter(), page, size), '获取数据失败')
      // The undefined of an ended session is passed on, without a toast.
      return read && { items: read.events, isLast: page >= read.pages }
    } catch (error) {
      console.error('获取音乐史数据失败：', error)
      showToast(errorText(error, '获取数据失败'))
      // Rethrown, so that the paged list doesn't take the failure for a loaded page.
      throw error
    }
  }

  /** The displayed events belong to a previous filter: the current request is pending or has failed. */
  const isOutdated = ref(true)
  watch(list.state, (state) => state === 'ready' && (isOutdated.value = false))
  /** The timeline is faded out until the new events have settled. */
  const refreshAnimating = ref(false)
  /** Incremented on each filter change, so that stale responses are dropped. */
  let filterVersion = 0

  function loadMusicHistory() {
    filterVersion += 1
    isOutdated.value = true
    refreshAnimating.value = false
    return list.reload(true)
  }

  function switchCulture(culture: Culture) {
    // Choosing the current culture again does nothing while its events are shown, but acts as a
    // retry while they are outdated.
    if (culture === currentCulture.value && !isOutdated.value) return
    chooseCulture(culture)
    void loadMusicHistory()
  }

  function switchPeriod(id: string) {
    if (id === currentPeriod.value && !isOutdated.value) return
    currentPeriod.value = id
    void loadMusicHistory()
  }

  function toggleSortOrder() {
    sortOrder.value = sortOrder.value === 'asc' ? 'desc' : 'asc'
    showToast(sortOrder.value === 'asc' ? '切换为时间升序' : '切换为时间降序', { duration: 1500 })
    void loadMusicHistory()
  }

  const { after } = useTimers()
  // Starts at the setup time, so a refresh in the first 500 ms is ignored.
  let lastRefreshTime = Date.now()

  async function getRandomMusicHistory() {
    isRefreshing.value = true
    // Remembered before the request: if the filter changes from version 3 to 4 meanwhile, the
    // sample is discarded and false is returned.
    const own = filterVersion
    try {
      const read = readEvents(await getRandomEvents(filter()), '获取随机数据失败')
      if (!read || own !== filterVersion) return false
      // Written into the paged list itself, so further pages are added after the sample.
      currentEvents.value = read.events
      isOutdated.value = false
      return true
    } finally {
      isRefreshing.value = false
    }
  }

  async function refreshContent() {
    const now = Date.now()
    // One refresh at a time, none during a list load, and none within 500 ms of the last
    // successful one's start.
    if (refreshAnimating.value || isLoading.value || now - lastRefreshTime < REFRESH_PAUSE) return
    refreshAnimating.value = true
    try {
      if (await getRandomMusicHistory()) {
        // The start of the refresh, not the arrival of its reply.
        lastRefreshTime = now
        showToast('内容已更新', { icon: 'success', duration: 1500 })
      }
    } catch (error) {
      console.error('获取随机音乐史数据失败：', error)
      showToast('刷新失败，请重试', { duration: 1500 })
    } finally {
      // Runs after failures too; otherwise the flag would block later refreshes.
      after(REFRESH_PAUSE, () => {
        refreshAnimating.value = false
      })
    }
  }

  void loadMusicHistory()
  return {
    ...choice,
    currentEvents,
    isLoading,
    isFinished: list.isFinished,
    isOutdated,
    refreshAnimating,
    switchCulture,
    switchPeriod,
    toggleSortOrder,
    // Outdated events are reloaded from the first page, since appending the next page would mix
    // two filters.
    loadMoreData: () => (isOutdated.value ? loadMusicHistory() : list.loadMore()),
    refreshContent,
  }
}
