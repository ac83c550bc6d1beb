import { getStorage, setStorage, storageKeys } from '@/shell/storage'
import { randomId } from '@/utils/randomId'
import { asConversations, keyOf } from './legacyChats'
import { isUnsent, keyOfMessage, mergeMessages, partnerOf, timeOf, type ChatMessage } from './messages'
import { batchedSave } from './persistedRecord'

const MAX_RECENT = 400

/** How far the phone has caught up with the hub. */
export interface Progress {
  /** The last message that it has. */
  position: number
  /** After a first sign-in: which conversations are still to come. */
  next: number | null
}

const isConfirmed = (message: ChatMessage) => message.status !== 'failed' && !isUnsent(message)

const read = (key: string) => Object.values(asConversations(getStorage(key))).flat()

/**
 * Stores a user's messages so that a save costs the same however long the history is. One key holds the recently
 * changed messages; when it is full, they move to an archive key of their own, which is written once. An archived
 * message that changes is recent again, and loading merges its copies. What the hub hasn't confirmed has a key that
 * outlives the session.
 */
export function openMessageStorage(userCode: string, countMessages: () => number) {
  const recentKey = keyOf('chat_messages', userCode)
  const unsentKey = keyOf('chat_unsent', userCode)
  const progressKey = keyOf('chat_progress', userCode)
  const archivePrefix = `${keyOf('chat_archive', userCode)}_`
  const recent = new Set<ChatMessage>()
  let progress: Progress | undefined
  const { schedule, flush } = batchedSave(save)

  const archiveKeys = () =>
    storageKeys()
      .filter((key) => key.startsWith(archivePrefix))
      .sort()

  /** Progress vouches for messages: if some are missing, or an older release didn't count them, all are read again. */
  function progressWith(messages: ChatMessage[]): Progress | undefined {
    const stored = getStorage<Progress & { messages?: number }>(progressKey)
    if (stored && messages.length >= (stored.messages ?? Infinity)) return stored
    return messages.some(isConfirmed) ? { position: 0, next: null } : undefined
  }

  function toConversations(messages: Iterable<ChatMessage>) {
    const conversations: Record<string, ChatMessage[]> = {}
    for (const message of messages) (conversations[partnerOf(message, userCode)] ??= []).push(message)
    for (const list of Object.values(conversations)) list.sort((one, other) => timeOf(one) - timeOf(other))
    return conversations
  }

  function save() {
    const confirmed = [...recent].filter(isConfirmed)
    const unsent = [...recent].filter((message) => !isConfirmed(message))
    if (confirmed.length > MAX_RECENT) {
      // The random part keeps two windows from choosing the same key.
      setStorage(`${archivePrefix}${Date.now()}_${randomId()}`, toConversations(confirmed))
      confirmed.splice(0).forEach((message) => recent.delete(message))
    }
    setStorage(recentKey, toConversations(confirmed))
    setStorage(unsentKey, unsent.length ? toConversations(unsent) : undefined)
    setStorage(progressKey, progress && { ...progress, messages: countMessages() })
  }

  return {
    load() {
      const messages = new Map<string, ChatMessage>()
      function merge(message: ChatMessage) {
        const key = keyOfMessage(message)
        const known = messages.get(key)
        messages.set(key, known ? mergeMessages(known, message) : message)
        return key
      }
      archiveKeys().flatMap(read).forEach(merge)
      for (const key of [recentKey, unsentKey].flatMap(read).map(merge)) recent.add(messages.get(key)!)
      // Older releases kept everything under the recent key.
      if (recent.size) schedule()
      progress = progressWith([...messages.values()])
      return toConversations(messages.values())
    },

    put(message: ChatMessage, former?: ChatMessage) {
      if (former) recent.delete(former)
      recent.add(message)
      schedule()
    },

    /** Only for an unsent message, which is never archived. */
    discard(message: ChatMessage) {
      recent.delete(message)
      schedule()
    },

    remove(partner: string) {
      const stays = (message: ChatMessage) => partnerOf(message, userCode) !== partner
      for (const key of archiveKeys()) setStorage(key, toConversations(read(key).filter(stays)))
      for (const message of recent) if (!stays(message)) recent.delete(message)
      schedule()
    },

    progress: () => progress,
    setProgress(reached: Progress) {
      progress = reached
      schedule()
    },

    /** Includes every message that the hub hasn't confirmed. */
    recent: () => [...recent],
    save: flush,
  }
}
