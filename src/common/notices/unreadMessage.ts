import { computed, shallowRef } from 'vue'
import { totalChatUnread } from '@/common/chat/currentChat'
import { queryAllMsgCount } from '@/interface/notices/unreadCount'
import { onAppEvent } from '@/shell/appEvents'
import { hasSession } from '@/utils/session'
import { isSessionHeld } from '@/utils/sessionEnd'
import type { UnreadMessageCounts } from '@contract/notices'
import { setBadge } from './jpush'

const POLL_INTERVAL = 5000

/** Counts from the last successful poll. */
export const systemMessageData = shallowRef<Partial<UnreadMessageCounts>>({})
/** A failed poll hides every badge until the next good one. */
const isKnown = shallowRef(false)

let timer: ReturnType<typeof setInterval> | undefined
let lastRequestId = 0
let lastResponseId = 0

const shown = (count: number) => (isKnown.value ? Math.max(0, count) : 0)

/** Notices that the message tab lists beside the chats. */
const tabNotices = computed(() => {
  const { totalMsgCount, sumCount = 0, ...counts } = systemMessageData.value
  if (totalMsgCount) return totalMsgCount - sumCount
  return (counts.likeMsgCount ?? 0) + (counts.userMsgCount ?? 0) + (counts.commentMsgCount ?? 0)
})

/** The badge of the side menu. */
export const unreadCount = computed(() => shown(systemMessageData.value.sumCount ?? 0))

/** The badge of the tab bar's message item. */
export const tabbarMessageCount = computed(() => shown(tabNotices.value + totalChatUnread.value))

/** The badge of the app's icon. */
export const desktopBadgeCount = computed(() =>
  shown((systemMessageData.value.totalMsgCount ?? 0) + totalChatUnread.value),
)

/** Fetches the counts now; out-of-order responses are dropped. */
export async function fetchUnreadCount() {
  // Another window may have put the token away. Only a recorder has to learn it.
  if (!hasSession() && !isSessionHeld()) return
  const requestId = (lastRequestId += 1)
  try {
    const reply = await queryAllMsgCount()
    if (reply?.code !== 200 || requestId < lastResponseId) return
    systemMessageData.value = reply.data ?? {}
    isKnown.value = true
    lastResponseId = requestId
  } catch (error) {
    console.error('获取未读消息数量失败:', error)
    if (requestId > lastResponseId) isKnown.value = false
  }
  setBadge(desktopBadgeCount.value)
}

export function startPolling() {
  if (timer) return
  timer = setInterval(fetchUnreadCount, POLL_INTERVAL)
  void fetchUnreadCount()
}

export function stopPolling() {
  clearInterval(timer)
  timer = undefined
  isKnown.value = false
}

/** Refreshes the counts when the app returns to the foreground. */
onAppEvent('onShow', () => timer && void fetchUnreadCount())
