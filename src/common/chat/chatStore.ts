import { effectScope, onScopeDispose } from 'vue'
import { getStorage, onStorageElsewhere } from '@/shell/storage'
import { keptRecord } from './keptRecord'
import {
  findMessage,
  isNewsFrom,
  isUnsent,
  partnerOf,
  withMessage,
  type ChatMessage,
  type MessageStatus,
} from './messages'
import { asConversations, asRecord, bringOlderChats, keyOf } from './olderChats'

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
  /** By the other side's user code, as are the others. */
  const conversations = keptRecord(messagesKey, asConversations(getStorage(messagesKey)))
  const unreadCounts = keptRecord(countsKey, asRecord<number>(getStorage(countsKey)))
  const profiles = keptRecord(profilesKey, asRecord<ChatProfile>(getStorage(profilesKey)))

  const messagesWith = (partner: string) => conversations.value[partner] ?? []

  const setMessages = (partner: string, messages: ChatMessage[]) => {
    conversations.value = { ...conversations.value, [partner]: messages }
  }
  const setUnread = (partner: string, count: number) => {
    unreadCounts.value = { ...unreadCounts.value, [partner]: count }
  }

  /** Yields what was known of the message before. */
  function add(message: ChatMessage) {
    const partner = partnerOf(message, userCode)
    const known = findMessage(messagesWith(partner), message)
    setMessages(partner, withMessage(messagesWith(partner), message, known))
    const isNews = !known && partner !== userCode && isNewsFrom(partner)(message)
    if (isNews) setUnread(partner, (unreadCounts.value[partner] ?? 0) + 1)
    return known
  }

  const unsentIn = (record: Record<string, ChatMessage[]>) =>
    Object.values(record)
      .flat()
      .filter((message) => message.fromUserCode === userCode && isUnsent(message))

  /** Both windows write the whole record. What the other one hasn't sent yet would be lost; the hub tells the rest. */
  onScopeDispose(
    onStorageElsewhere(messagesKey, (text) =>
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

    /** What became of a message, known by the server's id or the sender's. */
    setStatus({ messageId, tempMessageId }: MessageIds, status: MessageStatus) {
      const ids = [messageId, tempMessageId].filter(Boolean)
      const isMeant = (one: ChatMessage) => ids.includes(one.messageId) || ids.includes(one.tempMessageId)
      const partner = Object.keys(conversations.value).find((one) => messagesWith(one).some(isMeant))
      if (!partner) return
      const numbered = messageId ? { messageId, serverMessageId: messageId } : {}
      setMessages(
        partner,
        messagesWith(partner).map((one) => (isMeant(one) ? { ...one, ...numbered, status } : one)),
      )
    },

    /** Yields whether there was anything to read. */
    markAsRead(partner: string) {
      const messages = messagesWith(partner)
      const isNews = isNewsFrom(partner)
      if (!messages.some(isNews) && !unreadCounts.value[partner]) return false
      setMessages(
        partner,
        messages.map((one) => (isNews(one) ? { ...one, status: 'read' } : one)),
      )
      setUnread(partner, 0)
      return true
    },

    /** The hub may know of messages that haven't come yet, the phone of some that the hub takes for read. */
    mergeUnreadCounts(counts: Record<string, number>) {
      const merged = { ...counts }
      for (const [partner, messages] of Object.entries(conversations.value)) {
        const count = partner === userCode ? 0 : messages.filter(isNewsFrom(partner)).length
        if (count > (merged[partner] ?? 0)) merged[partner] = count
      }
      unreadCounts.value = merged
    },

    unsent: () => unsentIn(conversations.value),
  }
}

/** What the phone remembers of one user's chats. After `close` nothing reaches the storage any more. */
export function openChatStore(userCode: string) {
  bringOlderChats(userCode)
  const scope = effectScope(true)
  return { ...scope.run(() => makeStore(userCode))!, close: () => scope.stop() }
}
