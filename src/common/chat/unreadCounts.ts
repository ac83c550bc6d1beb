import { computed, shallowRef } from 'vue'

/** Unread chat messages by the sender's user code, as the local chat store counts them. */
export const chatUnreadCounts = shallowRef<Record<string, number>>({})

export const totalChatUnread = computed(() =>
  Object.values(chatUnreadCounts.value).reduce((total, count) => total + count, 0))
