/*
 * Holds the one shared session ref and derives unread totals and storage figures from it; without
 * a session the counts are zero and `currentUser` is undefined.
 */
import { computed, shallowRef } from 'vue'
import type { ChatSession } from './chatSession'

/** The signed-in user's chats. */
export const chatSession = shallowRef<ChatSession>()

/**
 * The outer ref is shallow, so a changed count arrives through the inner `unreadCounts` ref read
 * here.
 */
export const totalChatUnread = computed(() =>
  Object.values(chatSession.value?.unreadCounts.value ?? {}).reduce((total, count) => total + count, 0),
)

export function getStorageStats() {
  const conversations = Object.values(chatSession.value?.conversations.value ?? {})
  return {
    currentUser: chatSession.value?.userCode,
    conversationCount: conversations.length,
    totalMessages: conversations.reduce((total, { length }) => total + length, 0),
    unreadConversations: Object.keys(chatSession.value?.unreadCounts.value ?? {}).length,
    totalUnreadCount: totalChatUnread.value,
    cachedUserProfiles: Object.keys(chatSession.value?.profiles.value ?? {}).length,
  }
}
