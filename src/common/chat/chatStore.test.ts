/*
 * Checks what the store keeps, merges and drops, from the migration of older records through
 * saving and archiving to sign-out. The tests act as user 1, so messages from 1 are own ones and
 * conversations are keyed by the other side. Many seed the storage before opening the store, and
 * those about persistence close and reopen it to see what was kept. One test adds an outbox with a
 * fake hub to follow a refused message through its retries.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { HubConnection } from '@/common/hub/hubConnection'
import { HubInvocationError } from '@/common/hub/signalR'
import { bringToForeground } from '@/shell/launch'
import { getStorage, setStorage } from '@/shell/storage'
import { forgetUser } from '@/utils/session'
import { openChatStore } from './chatStore'
import { getMigrationStats } from './legacyChats'
import type { ChatMessage } from './messages'
import { openOutbox } from './outbox'

/**
 * The content repeats the id, so expectations can name a message by either. All share one time and
 * carry no status, which makes a partner's message count as unread.
 */
const message = (fromUserCode: string, toUserCode: string, messageId: string): ChatMessage => ({
  fromUserCode,
  toUserCode,
  messageId,
  content: messageId,
  messageType: 'text',
  timestamp: '2026-12-26T08:00:00.000Z',
})

// The tests use the same user and storage keys, so leftovers would be loaded by the next store.
beforeEach(() => localStorage.clear())
// Runs after a failed expectation too, so fake timers don't carry over into the next test.
afterEach(() => {
  vi.useRealTimers()
})

// Of the four messages, the one from 2 to 9 doesn't involve user 1 and is left out, hence 4 old
// and 3 new. The one from 2, stored under 1, moves to its partner's key.
it("migrates from the shared legacy record only the messages that are the user's", () => {
  setStorage(
    'chat_global_messages',
    JSON.stringify({
      9: [message('1', '9', 'mine'), message('2', '9', "a stranger's"), message('9', '1', 'answer')],
      1: [message('2', '1', 'from 2')],
    }),
  )
  const { conversations } = openChatStore('1')
  expect(conversations.value).toMatchObject({
    2: [{ content: 'from 2' }],
    9: [{ content: 'mine' }, { content: 'answer' }],
  })
  expect(getStorage('chat_messages_1')).toEqual(conversations.value)
  expect(getMigrationStats('1')).toMatchObject({ oldMessageCount: 4, newMessageCount: 3 })
})

it("prefers the user's own records of an older form", () => {
  // The `undefined` and `null` entries must not become conversations, and partner 8 from the
  // shared record must not appear beside the user's own record.
  setStorage('chat_messages__1', { 9: [message('9', '1', 'own')], undefined: [], 7: null })
  setStorage('chat_global_messages', { 8: [message('8', '1', 'shared')] })
  expect(Object.keys(openChatStore('1').conversations.value)).toEqual(['9'])
  expect(getStorage('chat_messages__1')).toBeUndefined()
})

it('merges the local and the hub unread counts', () => {
  const store = openChatStore('1')
  store.add(message('9', '1', 'a'))
  store.add(message('9', '1', 'a'))
  store.add(message('1', '1', 'to myself'))
  // The repeated id and the message to oneself add nothing, so a single unread message remains.
  expect(store.unreadCounts.value).toEqual({ 9: 1 })
  store.mergeUnreadCounts({ 8: 2 })
  expect(store.unreadCounts.value).toEqual({ 8: 2, 9: 1 })
  // Partner 8 has a hub count but no messages here, and marking it still reports a change; the
  // second call for 9 finds nothing left.
  expect([store.markAsRead('8'), store.markAsRead('9'), store.markAsRead('9')]).toEqual([true, true, false])
  // Marking left zeros for 8 and 9; the merge replaces the whole record and enters only partners
  // with unread messages.
  store.mergeUnreadCounts({})
  expect(store.unreadCounts.value).toEqual({})
})

it('saves a burst at once, at the latest when the app leaves the foreground or the session ends', () => {
  const store = openChatStore('1')
  const stored = () => getStorage<Record<string, ChatMessage[]>>('chat_messages_1')?.[9]?.length
  for (let count = 0; count < 300; count += 1) store.add(message('9', '1', `a${count}`))
  // Up to here the burst exists only in memory; the next call makes the store write all 300
  // messages together.
  expect(stored()).toBeUndefined()
  bringToForeground('')
  expect(stored()).toBe(300)
  store.add(message('9', '1', 'b'))
  store.close()
  expect(stored()).toBe(301)
})

it("keeps what another window hasn't sent yet", () => {
  const store = openChatStore('1')
  const unsent = { ...message('1', '9', 'temp_1'), tempMessageId: 'temp_1', status: 'sending' }
  const newValue = JSON.stringify({ 9: [message('9', '1', 'known to the hub'), unsent] })
  // The second event finds the message by its id and adds nothing. The partner's message is
  // skipped both times, as it isn't an own unsent one.
  for (let count = 0; count < 2; count += 1) {
    window.dispatchEvent(new StorageEvent('storage', { key: 'chat_unsent_1', newValue }))
  }
  expect(store.conversations.value).toEqual({ 9: [unsent] })
})

it('tries a refused message four times', async () => {
  // Comes before the store and the outbox are opened, so that the waits between attempts run on
  // the fake clock.
  vi.useFakeTimers()
  const store = openChatStore('1')
  const invoke = vi.fn().mockRejectedValue(new HubInvocationError('接收者不存在'))
  const outbox = openOutbox(store, { isOpen: ref(true), invoke } as unknown as HubConnection)
  store.add({ ...message('1', '9', 'temp_1'), tempMessageId: 'temp_1', status: 'pending' })
  outbox.flush()
  // A second flush while the first attempt is under way must not lead to additional calls.
  outbox.flush()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(invoke).toHaveBeenCalledTimes(4)
  // The third argument is the message as JSON, reduced to its content, type and temporary id.
  expect(JSON.parse(invoke.mock.lastCall![2])).toEqual({
    content: 'temp_1',
    messageType: 'text',
    tempMessageId: 'temp_1',
  })
  expect(store.conversations.value[9]).toMatchObject([{ status: 'failed' }])
})

it('archives a long history once, saves only changes afterwards, and loads all of it again', () => {
  const history = Array.from({ length: 1000 }, (_, number) => message('9', '1', `a${number}`))
  const failed = { ...message('1', '9', 'temp_1'), tempMessageId: 'temp_1', status: 'failed' }
  setStorage('chat_messages_1', { 8: [message('8', '1', 'old')], 9: [...history, failed] })
  openChatStore('1').close()
  // Closing has moved the long history out of the recent record, while the failed message stays in
  // the unsent one.
  expect([getStorage('chat_messages_1'), getStorage('chat_unsent_1')]).toEqual([{}, { 9: [failed] }])

  const store = openChatStore('1')
  // Adding a known message again changes nothing, whereas marking 8 as read puts its changed copy
  // back into the recent record.
  store.add(history[5]!)
  store.markAsRead('8')
  store.close()
  expect(getStorage('chat_messages_1')).toMatchObject({ 8: [{ status: 'read' }] })

  const reopened = openChatStore('1')
  expect(reopened.conversations.value).toEqual(store.conversations.value)
  // The 1000 archived messages and the failed one.
  expect(reopened.messagesWith('9')).toHaveLength(1001)
  // Clearing has to reach the archive too, or the conversation would return on the next opening.
  reopened.clear('9')
  reopened.close()
  expect(Object.keys(openChatStore('1').conversations.value)).toEqual(['8'])
})

it('keeps through a sign-out what an older release stored as unsent among the rest', () => {
  const unsent = { ...message('1', '9', 'temp_1'), tempMessageId: 'temp_1', status: 'pending' }
  setStorage('chat_messages_1', { 9: [message('9', '1', 'a'), unsent] })
  openChatStore('1').close()
  // The partner's message goes with the sign-out; the own pending one survives because the store
  // has been opened and closed before.
  forgetUser('1')
  expect(openChatStore('1').conversations.value).toEqual({ 9: [unsent] })
})

it('shows an upload that the last run left unfinished as failed', () => {
  // A `blob:` URL doesn't outlive the page that made it, so this upload can't be resumed and
  // opening the store marks it as failed.
  const picture = { ...message('1', '9', 'temp_1'), tempMessageId: 'temp_1', mediaUrl: 'blob:gone', status: 'pending' }
  setStorage('chat_messages_1', { 9: [picture] })
  expect(openChatStore('1').messagesWith('9')).toMatchObject([{ status: 'failed' }])
})

// Both messages carry `temp_1`, but ids are matched together with the sender, so the second is
// added rather than merged.
it("doesn't let a partner overwrite an own message by repeating its id", () => {
  const store = openChatStore('1')
  store.add({ ...message('1', '9', 'mine'), tempMessageId: 'temp_1' })
  store.add({ ...message('9', '1', 'theirs'), tempMessageId: 'temp_1' })
  expect(store.messagesWith('9')).toMatchObject([{ content: 'mine' }, { content: 'theirs' }])
})

it("keeps waiting messages behind one that has taken the server's later time", () => {
  const store = openChatStore('1')
  const [first] = ['a', 'b', 'c'].map((id) => {
    const pending: ChatMessage = { ...message('1', '9', id), tempMessageId: id, status: 'pending' }
    store.add(pending)
    return pending
  })
  // All three start at 08:00:00.000. Once `a` takes 08:00:05.000, `b` moves to 08:00:05.001 and
  // `c` to 08:00:05.002; otherwise both would be dated before it.
  store.confirm({ ...first!, messageId: 'server-a', timestamp: '2026-12-26T08:00:05.000Z', status: 'sent' })
  expect(store.messagesWith('9').map(({ content }) => content)).toEqual(['a', 'b', 'c'])
  store.close()
})
