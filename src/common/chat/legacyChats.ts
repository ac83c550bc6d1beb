/*
 * Names the storage keys of a user's chats, reads records in their older shapes and moves older
 * keys to the present ones. Migration first renames keys per kind, then falls back to the chats
 * that all users once shared, if the user still has no messages key. Present data takes precedence
 * over older data in both steps.
 */
import { readJson } from '@/shell/network'
import { getStorage, removeStorage, setStorage, storageKeys } from '@/shell/storage'
import { findMessage, partnerOf, withMessage, type ChatMessage } from './messages'

const kinds = ['chat_messages', 'chat_unread_counts', 'chat_user_profiles'] as const

type RecordKind = (typeof kinds)[number] | 'chat_archive' | 'chat_progress' | 'chat_unsent'

/** Whatever is stored of a user's chats is named like this, and is removed by its name. */
export const keyOf = (kind: RecordKind, userCode: string) => `${kind}_${userCode}`

/** Older releases stored records as JSON strings. */
export function asRecord<T>(value: unknown): Record<string, T> {
  const record = typeof value === 'string' ? readJson(value) : value
  // Null, arrays and plain values all become an empty record, so callers can iterate without
  // checks.
  return record && typeof record === 'object' && !Array.isArray(record) ? (record as Record<string, T>) : {}
}

/** Drops the invalid entries that older releases wrote. */
export const asConversations = (value: unknown) =>
  Object.fromEntries(
    Object.entries(asRecord<ChatMessage[]>(value)).filter(
      ([partner, messages]) => partner && partner !== 'undefined' && Array.isArray(messages),
    ),
  )

/** The first releases stored the chats of all users under one key. */
function migrateSharedChats(userCode: string) {
  // The former grouping is dropped, since the partner depends on whose chats are being built.
  const shared = Object.values(asConversations(getStorage('chat_global_messages'))).flat()
  const conversations: Record<string, ChatMessage[]> = {}
  for (const message of shared) {
    if (![message.fromUserCode, message.toUserCode].includes(userCode)) continue
    const partner = partnerOf(message, userCode)
    const messages = conversations[partner] ?? []
    // A copy of a message that is already there is merged with it instead of being listed twice.
    conversations[partner] = withMessage(messages, message, findMessage(messages, message))
  }
  if (!shared.length) return
  // Written even if none of the shared messages are this user's; the key then exists and the
  // shared chats aren't gone through again.
  setStorage(keyOf('chat_messages', userCode), conversations)
  // The user's own profiles come last and so override shared ones. The shared keys stay, as other
  // users may still need them.
  setStorage(keyOf('chat_user_profiles', userCode), {
    ...asRecord(getStorage('chat_user_profiles')),
    ...asRecord(getStorage(keyOf('chat_user_profiles', userCode))),
  })
}

export function getMigrationStats(userCode: string) {
  const isStored = (key: string) => getStorage(key) !== undefined
  // Counts one key only, so messages that have moved to archive keys are not in `newMessageCount`.
  const countMessages = (key: string) => Object.values(asConversations(getStorage(key))).flat().length
  return {
    hasOldMessages: isStored('chat_global_messages'),
    hasOldProfiles: isStored('chat_user_profiles'),
    hasNewMessages: isStored(keyOf('chat_messages', userCode)),
    hasNewProfiles: isStored(keyOf('chat_user_profiles', userCode)),
    oldMessageCount: countMessages('chat_global_messages'),
    newMessageCount: countMessages(keyOf('chat_messages', userCode)),
  }
}

/** Migrates chats from the storage keys of older releases. */
export function migrateLegacyChats(userCode: string) {
  for (const kind of kinds) {
    const olderKey = `${kind}__${userCode}`
    const older = getStorage(olderKey)
    // A present record is never overwritten; the older key then stays as it is.
    if (older === undefined || getStorage(keyOf(kind, userCode)) !== undefined) continue
    setStorage(keyOf(kind, userCode), older)
    removeStorage(olderKey)
  }
  // Has to follow the loop, which may just have created this key.
  if (!storageKeys().includes(keyOf('chat_messages', userCode))) migrateSharedChats(userCode)
}
