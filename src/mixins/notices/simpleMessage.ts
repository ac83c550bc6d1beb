// The unread badges of the tab bar and the side menu.
import { computed, type Ref } from 'vue'
import { fetchUnreadCount, systemMessageData, tabbarMessageCount, unreadCount } from '@/common/notices/unreadMessage'

const display = (count: Ref<number>) => computed(() => (count.value > 99 ? '99+' : String(count.value)))

const unreadCountDisplay = display(unreadCount)
const tabbarMessageCountDisplay = display(tabbarMessageCount)

/** Counts to test, and their texts to show. They keep themselves current. */
export const useSimpleMessage = () => ({
  /** The side menu's button. */
  unreadCount,
  unreadCountDisplay,
  /** The tab bar's message item. */
  tabbarMessageCount,
  tabbarMessageCountDisplay,
  systemMessageData,
  refreshMessageData: fetchUnreadCount,
})
