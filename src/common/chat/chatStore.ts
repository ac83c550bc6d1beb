import { effectScope, onScopeDispose } from 'vue'
import { getStorage, onStorageEvent } from '@/shell/storage'
import { asConversations, asRecord, migrateLegacyChats, keyOf } from './legacyChats'
import {
  findMessage,
  isUnreadFrom,
  isUnsent,
  partnerOf,
  withMessage,
  type ChatMessage,
  type MessageStatus,
} from './messages'
import { persistedRecord } from './persistedRecord'

interface ChatProfile {
  nickname?: string
  avatar?: string
  sex?: string | number
  introduce?: string
  updateTime?: string
}

interface MessageIds {
  messageId?: string
  tempMessageId?: string
}

export type ChatStore = ReturnType<typeof openChatStore>

function makeStore(userCode: string) {
  const messagesKey = keyOf('chat_messages', userCode)
  const countsKey = keyOf('chat_unread_counts', userCode)
  const profilesKey = keyOf('chat_user_profiles', userCode)
  /** All three are keyed by the partner's user code. */
  const conversations = persistedRecord(messagesKey, asConversations(getStorage(messagesKey)))
  const unreadCounts = persistedRecord(countsKey, asRecord<number>(getStorage(countsKey)))
  const profiles = persistedRecord(profilesKey, asRecord<ChatProfile>(getStorage(profilesKey)))

  const messagesWith = (partner: string) => conversations.value[partner] ?? []

  const setMessages = (partner: string, messages: ChatMessage[]) => {
    conversations.value = { ...conversations.value, [partner]: messages }
  }
  const setUnread = (partner: string, count: number) => {
    unreadCounts.value = { ...unreadCounts.value, [partner]: count }
  }

  /** Adds or merges a message; returns the previously stored version, if any. */
  function add(message: ChatMessage) {
    const partner = partnerOf(message, userCode)
    const known = findMessage(messagesWith(partner), message)
    setMessages(partner, withMessage(messagesWith(partner), message, known))
    const isUnread = !known && partner !== userCode && isUnreadFrom(partner)(message)
    if (isUnread) setUnread(partner, (unreadCounts.value[partner] ?? 0) + 1)
    return known
  }

  const unsentIn = (record: Record<string, ChatMessage[]>) =>
    Object.values(record)
      .flat()
      .filter((message) => message.fromUserCode === userCode && isUnsent(message))

  /**
   * Each window overwrites the whole record, so merge in the other one's unsent messages. The hub delivers the rest.
   */
  onScopeDispose(
    onStorageEvent(messagesKey, (text) =>
      unsentIn(asConversations(text))
        .filter((message) => !findMessage(messagesWith(partnerOf(message, userCode)), message))
        .forEach(add),
    ),
  )

  return {
    conversations,
    unreadCounts,
    profiles,
    add,

    /** Finds the message by its server id or temporary id. */
    setStatus({ messageId, tempMessageId }: MessageIds, status: MessageStatus) {
      const ids = [messageId, tempMessageId].filter(Boolean)
      const matches = (one: ChatMessage) => ids.includes(one.messageId) || ids.includes(one.tempMessageId)
      const partner = Object.keys(conversations.value).find((one) => messagesWith(one).some(matches))
      if (!partner) return
      const serverIds = messageId ? { messageId, serverMessageId: messageId } : {}
      setMessages(
        partner,
        messagesWith(partner).map((one) => (matches(one) ? { ...one, ...serverIds, status } : one)),
      )
    },

    /** Returns whether anything was unread. */
    markAsRead(partner: string) {
      const messages = messagesWith(partner)
      const isUnread = isUnreadFrom(partner)
      if (!messages.some(isUnread) && !unreadCounts.value[partner]) return false
      setMessages(
        partner,
        messages.map((one) => (isUnread(one) ? { ...one, status: 'read' } : one)),
      )
      setUnread(partner, 0)
      return true
    },

    /** Takes the higher of the hub's and the local count: either side can be behind. */
    mergeUnreadCounts(counts: Record<string, number>) {
      const merged = { ...counts }
      for (const [partner, messages] of Object.entries(conversations.value)) {
        const count = partner === userCode ? 0 : messages.filter(isUnreadFrom(partner)).length
        if (count > (merged[partner] ?? 0)) merged[partner] = count
      }
      unreadCounts.value = merged
    },

    unsent: () => unsentIn(conversations.value),
  }
}

/** One user's persisted chats. Nothing is written to storage after `close`. */
export function openChatStore(userCode: string) {
  migrateLegacyChats(userCode)
  const scope = effectScope(true)
  return { ...scope.run(() => makeStore(userCode))!, close: () => scope.stop() }
}
