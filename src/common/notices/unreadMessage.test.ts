/*
 * Feeds made-up server replies to the unread counter and compares the three badges: side menu, tab
 * bar and app icon. Real polling code runs on fake timers, with only `fetch` and the chat session
 * replaced.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chatSession } from '@/common/chat/currentChat'
import { useSimpleMessage } from '@/mixins/notices/simpleMessage'
import { emitAppEvent } from '@/shell/appEvents'
import { setStorage } from '@/shell/storage'
import { desktopBadgeCount, fetchUnreadCount, startPolling, stopPolling } from './unreadMessage'

const reply = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  reply.mockReset()
  vi.stubGlobal('fetch', async () => Response.json(reply()))
  setStorage('Authorization', 'token')
  // Two chats with 3 and 1 unread add 4 to the tab bar and the app icon.
  chatSession.value = { unreadCounts: { value: { 7: 3, 8: 1 } } } as never
})
afterEach(() => {
  // The module is shared by all tests here, so its timer has to be stopped.
  stopPolling()
  chatSession.value = undefined
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const badges = () => {
  const { unreadCountDisplay, tabbarMessageCountDisplay } = useSimpleMessage()
  return [unreadCountDisplay.value, tabbarMessageCountDisplay.value, desktopBadgeCount.value]
}

// In the first case the tab bar shows 7 - 2 + 4 = 9 and the icon 7 + 4 = 11. In the third, 1 - 9 +
// 4 is negative and becomes 0.
it.each([
  [{ sumCount: 2, totalMsgCount: 7 }, ['2', '9', 11]],
  [{ sumCount: 5, likeMsgCount: 2, userMsgCount: 1 }, ['5', '7', 4]],
  [{ sumCount: 9, totalMsgCount: 1 }, ['9', '0', 5]],
  [{ sumCount: 100, totalMsgCount: 250 }, ['99+', '99+', 254]],
])('counts notices and chats for each badge: %o', async (data, shown) => {
  reply.mockReturnValue({ code: 200, data })
  await fetchUnreadCount()
  expect(badges()).toEqual(shown)
})

it('polls every five seconds and on resume; an error hides the badges, other response codes leave them', async () => {
  reply.mockReturnValue({ code: 200, data: { sumCount: 2, totalMsgCount: 7 } })
  startPolling()
  startPolling()
  await vi.advanceTimersByTimeAsync(10_000)
  emitAppEvent('onShow')
  await vi.advanceTimersByTimeAsync(0)
  // One fetch at the start, two from the timer and one on resume; the second `startPolling` adds
  // none.
  expect(reply).toHaveBeenCalledTimes(4)
  reply.mockReturnValue({ code: 202 })
  await vi.advanceTimersByTimeAsync(5000)
  expect(badges()).toEqual(['2', '9', 11])
  vi.spyOn(console, 'error').mockReturnValue()
  reply.mockReturnValue({ code: 201, message: '稍后再试' })
  await vi.advanceTimersByTimeAsync(5000)
  expect(badges()).toEqual(['0', '0', 0])
})
