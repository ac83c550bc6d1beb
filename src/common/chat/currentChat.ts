import { computed, shallowRef } from 'vue'
import type { ChatSession } from './chatSession'

/** The signed-in user's chats. */
export const chatSession = shallowRef<ChatSession>()

export const totalChatUnread = computed(() =>
  Object.values(chatSession.value?.unreadCounts.value ?? {}).reduce((total, count) => total + count, 0),
)
