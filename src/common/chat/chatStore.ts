import { effectScope, shallowRef, watch } from 'vue'
import { setStorage } from '@/shell/storage'
import { hasServerId, newsFrom, partnerOf, withMessage, type ChatMessage, type MessageStatus } from './messages'
import { bringOlderChats, keyOf, readConversations, readRecord, type RecordKind } from './olderChats'

export interface ChatProfile {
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

const unsentStatuses: (MessageStatus | undefined)[] = ['pending', 'retrying', 'sending']

function makeStore(userCode: string) {
  /** A record that is stored whole whenever it changes. */
  function kept<T>(kind: RecordKind, read: (key: string) => Record<string, T> = readRecord) {
    const record = shallowRef(read(keyOf(kind, userCode)))
    watch(record, (value) => setStorage(keyOf(kind, userCode), value), { flush: 'sync' })
    return record
  }
  /** By the other side's user code, as are the others. */
  const conversations = kept('chat_messages', readConversations)
  const unreadCounts = kept<number>('chat_unread_counts')
  const profiles = kept<ChatProfile>('chat_user_profiles')

  const messagesWith = (partner: string) => conversations.value[partner] ?? []

  const setMessages = (partner: string, messages: ChatMessage[]) => {
    conversations.value = { ...conversations.value, [partner]: messages }
  }
  const setUnread = (partner: string, count: number) => {
    unreadCounts.value = { ...unreadCounts.value, [partner]: count }
  }

  return {
    conversations,
    unreadCounts,
    profiles,
    messagesWith,

    add(message: ChatMessage) {
      const partner = partnerOf(message, userCode)
      const former = messagesWith(partner)
      const messages = withMessage(former, message)
      setMessages(partner, messages)
      const news = newsFrom(partner, messages).length - newsFrom(partner, former).length
      if (news && partner !== userCode) setUnread(partner, (unreadCounts.value[partner] ?? 0) + news)
    },

    /** What became of a message, known by the server's id or the sender's. */
    setStatus({ messageId, tempMessageId }: MessageIds, status: MessageStatus) {
      const ids = [messageId, tempMessageId].filter(Boolean)
      const isMeant = (one: ChatMessage) => ids.includes(one.messageId) || ids.includes(one.tempMessageId)
      const partner = Object.keys(conversations.value).find((one) => messagesWith(one).some(isMeant))
      if (!partner) return
      const numbered = messageId ? { messageId, serverMessageId: messageId } : {}
      setMessages(partner, messagesWith(partner).map((one) => (isMeant(one) ? { ...one, ...numbered, status } : one)))
    },

    /** Yields whether there was anything to read. */
    markAsRead(partner: string) {
      const news = newsFrom(partner, messagesWith(partner))
      if (!news.length && !unreadCounts.value[partner]) return false
      const read = messagesWith(partner).map((one) => (news.includes(one) ? { ...one, status: 'read' as const } : one))
      setMessages(partner, read)
      setUnread(partner, 0)
      return true
    },

    /** The hub may know of messages that haven't come yet, the phone of some that the hub takes for read. */
    mergeUnreadCounts(counts: Record<string, number>) {
      const merged = { ...counts }
      for (const [partner, messages] of Object.entries(conversations.value)) {
        const count = partner === userCode ? 0 : newsFrom(partner, messages).length
        if (count > (merged[partner] ?? 0)) merged[partner] = count
      }
      unreadCounts.value = merged
    },

    /** Own messages that the server hasn't confirmed. */
    unsent: () =>
      Object.values(conversations.value).flat().filter((message) =>
        message.fromUserCode === userCode && !hasServerId(message) && unsentStatuses.includes(message.status)),
  }
}

/** What the phone remembers of one user's chats. After `close` nothing reaches the storage any more. */
export function openChatStore(userCode: string) {
  bringOlderChats(userCode)
  const scope = effectScope(true)
  return { ...scope.run(() => makeStore(userCode))!, close: () => scope.stop() }
}
