import { effectScope, onScopeDispose, shallowRef } from 'vue'
import { getStorage, onStorageEvent } from '@/shell/storage'
import { asConversations, asRecord, migrateLegacyChats, keyOf } from './legacyChats'
import {
  findByContent,
  idsOf,
  isUnreadFrom,
  isUnsent,
  mergeMessages,
  needsUpload,
  partnerOf,
  replaceMessage,
  timeOf,
  type ChatMessage,
  type MessageStatus,
} from './messages'
import { openMessageStorage } from './messageStorage'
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
  const storage = openMessageStorage(userCode, () => Object.values(conversations.value).flat().length)
  const countsKey = keyOf('chat_unread_counts', userCode)
  const profilesKey = keyOf('chat_user_profiles', userCode)
  /** All three are keyed by the partner's user code. */
  const conversations = shallowRef(storage.load())
  const unreadCounts = persistedRecord(countsKey, asRecord<number>(getStorage(countsKey)))
  const profiles = persistedRecord(profilesKey, asRecord<ChatProfile>(getStorage(profilesKey)))

  const messagesById = new Map<string, ChatMessage>()
  const index = (message: ChatMessage) => idsOf(message).forEach((id) => messagesById.set(id, message))
  const unindex = (message: ChatMessage) => idsOf(message).forEach((id) => messagesById.delete(id))
  const findById = (ids: Parameters<typeof idsOf>[0]) =>
    idsOf(ids)
      .map((id) => messagesById.get(id))
      .find(Boolean)
  Object.values(conversations.value).forEach((messages) => messages.forEach(index))

  const messagesWith = (partner: string) =>
    Object.hasOwn(conversations.value, partner) ? conversations.value[partner]! : []
  const unreadFrom = (partner: string) =>
    partner === userCode ? [] : messagesWith(partner).filter(isUnreadFrom(partner))

  const setMessages = (partner: string, messages: ChatMessage[]) => {
    conversations.value = { ...conversations.value, [partner]: messages }
  }
  const setUnread = (partner: string, count: number) => {
    unreadCounts.value = { ...unreadCounts.value, [partner]: count }
  }

  function record(message: ChatMessage, former?: ChatMessage) {
    if (former) unindex(former)
    index(message)
    storage.put(message, former)
    return message
  }

  function put(message: ChatMessage, former?: ChatMessage) {
    const partner = partnerOf(message, userCode)
    setMessages(partner, replaceMessage(messagesWith(partner), record(message, former), former))
  }

  /** Adds or merges a message; returns the previously stored version, if any. */
  function add(message: ChatMessage) {
    const partner = partnerOf(message, userCode)
    const known = findById(message) ?? findByContent(messagesWith(partner), message)
    const merged = known ? mergeMessages(known, message) : message
    if (JSON.stringify(merged) !== JSON.stringify(known)) put(merged, known)
    const isUnread = !known && partner !== userCode && isUnreadFrom(partner)(message)
    if (isUnread) setUnread(partner, (unreadCounts.value[partner] ?? 0) + 1)
    return known
  }

  /** Changes an own message, whatever its status. */
  function update({ messageId, tempMessageId }: MessageIds, changes: Partial<ChatMessage>) {
    const known = findById({ fromUserCode: userCode, messageId, tempMessageId })
    if (known) put({ ...known, ...changes }, known)
  }

  const unsentOf = (messages: ChatMessage[]) =>
    messages.filter((message) => message.fromUserCode === userCode && isUnsent(message))
  const unsent = () => unsentOf(storage.recent()).sort((one, other) => timeOf(one) - timeOf(other))

  /** Takes the server's copy of an own message. Its time is the server's, so what still waits moves behind it. */
  function confirm(message: ChatMessage) {
    add(message)
    let previous = timeOf(message)
    for (const waiting of unsent().filter(({ toUserCode }) => toUserCode === message.toUserCode)) {
      if (timeOf(waiting) <= previous) update(waiting, { timestamp: new Date((previous += 1)).toISOString() })
      else previous = timeOf(waiting)
    }
  }

  const waitingForUpload = () =>
    storage.recent().filter((message) => message.fromUserCode === userCode && needsUpload(message))

  // An upload ends with the app.
  for (const message of unsent().filter(needsUpload)) update(message, { status: 'failed' })

  /** Each window overwrites the recent messages, so merge in the other one's unsent ones. The hub delivers the rest. */
  onScopeDispose(
    onStorageEvent(keyOf('chat_unsent', userCode), (text) =>
      unsentOf(Object.values(asConversations(text)).flat())
        .filter((message) => !findById(message) && !needsUpload(message))
        .forEach(add),
    ),
  )

  return {
    conversations,
    unreadCounts,
    profiles,
    messagesWith,
    unreadFrom,
    unsent,
    waitingForUpload,
    add,
    confirm,
    update,
    save: storage.save,
    progress: storage.progress,
    setProgress: storage.setProgress,

    /** Finds an own message by its server id or temporary id. */
    setStatus(ids: MessageIds, status: MessageStatus) {
      const { messageId } = ids
      update(ids, messageId ? { messageId, serverMessageId: messageId, status } : { status })
    },

    /** Removes an own message that can't be sent. */
    discard(message: ChatMessage) {
      const known = findById(message)
      if (!known) return
      unindex(known)
      storage.discard(known)
      const partner = partnerOf(known, userCode)
      setMessages(
        partner,
        messagesWith(partner).filter((one) => one !== known),
      )
    },

    /** Marks the partner's messages up to a time. Returns whether anything was unread. */
    markAsRead(partner: string, until = Infinity) {
      const unread = new Set(unreadFrom(partner).filter((message) => !(timeOf(message) > until)))
      if (!unread.size && !unreadCounts.value[partner]) return false
      setMessages(
        partner,
        messagesWith(partner).map((one) => (unread.has(one) ? record({ ...one, status: 'read' }, one) : one)),
      )
      setUnread(partner, unreadFrom(partner).length)
      return true
    },

    /** Removes a conversation from this phone. */
    clear(partner: string) {
      messagesWith(partner).forEach(unindex)
      storage.remove(partner)
      setMessages(partner, [])
      setUnread(partner, 0)
    },

    /** Takes the higher of the hub's and the local count: either side can be behind. */
    mergeUnreadCounts(counts: Record<string, number>) {
      const merged = { ...counts }
      for (const partner of Object.keys(conversations.value)) {
        const count = unreadFrom(partner).length
        if (count > (merged[partner] ?? 0)) merged[partner] = count
      }
      unreadCounts.value = merged
    },
  }
}

/** One user's persisted chats. Nothing is written to storage after `close`. */
export function openChatStore(userCode: string) {
  migrateLegacyChats(userCode)
  const scope = effectScope(true)
  return { ...scope.run(() => makeStore(userCode))!, close: () => scope.stop() }
}
