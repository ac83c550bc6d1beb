/*
 * Polls the notice counts while the page shows and lets the user mark everything read. Requests
 * are numbered so that only the newest may write the counts, and readAll uses the same number to
 * cancel what is still under way.
 */
import { useIntervalFn } from '@vueuse/core'
import { ref, watch } from 'vue'
import { clearBadge } from '@/common/notices/jpush'
import { fetchUnreadCount, systemMessageData } from '@/common/notices/unreadMessage'
import { markFansRead } from '@/interface/follows'
import { getNoticeCounts, markNoticesRead } from '@/interface/notices/interactions'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { onPageHide, onPageShow } from '@/shell/page'
import { dataOf } from '@/utils/request'
import { COMMENT_NOTICES, LIKE_NOTICES } from '@contract/notices/systemMessageTypes'

const REFRESH_INTERVAL = 30_000
const RELOAD_DELAY = 1000

const noCounts = { userMsgCount: 0, likeMsgCount: 0, commentMsgCount: 0, examMsgCount: 0 }

export type NoticeCounts = typeof noCounts

/** The counts of the tab's notice entries, kept current while it shows. A failed request keeps the last ones. */
export function useNoticeCounts() {
  const counts = ref({ ...noCounts })
  const isMarking = ref(false)
  const { after } = useTimers()
  let latestRequest = 0

  async function load() {
    // If request 1 answers after request 2 has started, its number no longer matches and the reply
    // is dropped.
    const request = (latestRequest += 1)
    const loaded = await getNoticeCounts().catch(() => undefined)
    if (loaded && request === latestRequest) counts.value = loaded
  }

  // Resuming loads at once and then every 30 seconds; nothing runs until the page shows.
  const refresh = useIntervalFn(load, REFRESH_INTERVAL, { immediate: false, immediateCallback: true })
  onPageShow(refresh.resume)
  onPageHide(refresh.pause)
  // The tab bar's badge is polled more often, and must not count what no entry shows.
  watch(
    () => systemMessageData.value.totalMsgCount,
    () => refresh.isActive.value && load(),
  )

  async function readAll() {
    isMarking.value = true
    try {
      await Promise.all([markNoticesRead(COMMENT_NOTICES), markNoticesRead(LIKE_NOTICES), markFansRead()].map(dataOf))
      // Invalidates loads begun before the marking finished, which could bring the old counts
      // back.
      latestRequest += 1
      counts.value = { ...noCounts }
      clearBadge()
      // The zeros are shown immediately, and the server's own counts replace them a second later.
      after(RELOAD_DELAY, () => Promise.all([load(), fetchUnreadCount()]))
    } catch (error) {
      console.error('一键已读失败:', error)
      showToast('操作失败，请重试')
    } finally {
      isMarking.value = false
    }
  }

  return { counts, isMarking, readAll }
}
