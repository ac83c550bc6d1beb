import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { decimal, integer, list, text } from '@contract/fields'
import { accountOf } from '../../kernel/accounts'
import { DAY, MINUTE } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { parse, refuse } from '../../kernel/endpoint'
import { createHub, type Hub, type HubClient } from '../../kernel/hub'
import { defineLimit, spendLimits } from '../../kernel/limits'
import { hasBlocked } from '../follows/blocks'
import {
  conversationsBefore,
  findSent,
  isUpTo,
  markRead,
  messageOf,
  messagesAfter,
  messagesBefore,
  nextPosition,
  nextSentAt,
  unreadCountsOf,
  unreadOf,
} from './messages'
import { readPayload } from './payload'
import { chatMessages } from './tables'

const BATCH = 200
/** Even a slow line carries this much within seconds. */
const BATCH_LENGTH = 64 * 1024
const CONVERSATIONS = 20
const LATEST_MESSAGES = 20
const OLDER_MESSAGES = 50

/** A message a second for ten minutes is more than anybody types, and leaves room for what was written offline. */
export const sentLately = defineLimit(600, 10 * MINUTE)
const sentToday = defineLimit(5000, DAY)

const idsSchema = list(text(), 500)
const beforeSchema = v.nullish(integer(), Number.MAX_SAFE_INTEGER)

/** The first items, as many as make a batch; one at least. */
function batchOf<Item>(items: Item[]) {
  let length = 0
  return items.filter((item, place) => {
    length += JSON.stringify(item).length
    return !place || length <= BATCH_LENGTH
  })
}

function sendMessage({ user: { userCode: fromUserCode } }: HubClient, receiver: unknown, json: unknown) {
  const toUserCode = parse(text(), receiver)
  if (accountOf(toUserCode)?.cancelled !== false) refuse('接收者不存在')
  const payload = readPayload(json)
  const { tempMessageId } = payload
  const known = findSent(fromUserCode, tempMessageId)
  if (!known) spendLimits([sentLately(fromUserCode), sentToday(fromUserCode)], '消息发送过于频繁')
  const isWithheld = hasBlocked(toUserCode, fromUserCode)
  const isRead = isWithheld || toUserCode === fromUserCode
  const row =
    known ??
    db
      .insert(chatMessages)
      .values({
        position: nextPosition(),
        messageId: randomUUID(),
        fromUserCode,
        toUserCode,
        tempMessageId,
        sentAt: nextSentAt(fromUserCode, toUserCode),
        isRead,
        isWithheld,
        payload,
      })
      .returning()
      .get()
  const receivers = isWithheld ? [] : hub.clientsOf(toUserCode)
  if (!known && toUserCode !== fromUserCode)
    for (const client of receivers) client.call('ReceiveMessage', messageOf(row, toUserCode))
  // A repeated send is echoed too: the first echo, which carries the stored time, may have been lost.
  const echo = { message: messageOf(row, fromUserCode), tempMessageId }
  for (const client of hub.clientsOf(fromUserCode)) client.call('MessageEcho', echo)
  return { messageId: row.messageId, delivered: receivers.length > 0 }
}

/** Once nothing from the sender is unread, the reader's other phones clear their badge. */
function markAsRead(reader: HubClient, peer: unknown, ids?: unknown) {
  const { userCode } = reader.user
  const sender = parse(text(), peer)
  markRead(userCode, sender, ids ? isUpTo(parse(idsSchema, ids)) : undefined)
  const otherPhones = hub.clientsOf(userCode).filter((client) => client !== reader)
  if (otherPhones.length && !unreadCountsOf(userCode)[sender]) {
    for (const client of otherPhones) client.call('MessageRead', sender)
  }
  return true
}

const hub: Hub = createHub('/chatHub', {
  methods: {
    SendMessage: sendMessage,
    /** For older apps: it also clears messages that are still on their way to the phone. */
    MarkAsRead: (reader, sender) => markAsRead(reader, sender),
    /** Those with the given ids and all before them. */
    MarkMessagesAsRead: (reader, sender, ids) => markAsRead(reader, sender, ids ?? []),
    GetUnreadCount: ({ user }) => unreadCountsOf(user.userCode),

    /** What the phone has missed since a position. Asking on from the last one confirms the batch; an empty one ends. */
    GetMessagesAfter: ({ user: { userCode } }, position) =>
      batchOf(messagesAfter(userCode, parse(integer(), position), BATCH).map((row) => messageOf(row, userCode))),

    /** For a new phone: the end of each conversation, some conversations at a time. `next` asks for more of them. */
    GetLatestMessages({ user: { userCode } }, before) {
      const conversations = conversationsBefore(userCode, parse(beforeSchema, before), CONVERSATIONS)
      const batch = batchOf(
        conversations.map(({ partner }) =>
          messagesBefore(userCode, partner, Infinity, LATEST_MESSAGES).map((row) => messageOf(row, userCode)),
        ),
      )
      const isLast = batch.length === conversations.length && conversations.length < CONVERSATIONS
      return { messages: batch.flat(), next: isLast ? null : conversations[batch.length - 1]!.last }
    },

    /** A conversation's messages before a time, the latest first; none when there are no more. */
    GetOlderMessages: ({ user: { userCode } }, partner, before) =>
      batchOf(
        messagesBefore(userCode, parse(text(), partner), parse(decimal(), before), OLDER_MESSAGES)
          .map((row) => messageOf(row, userCode))
          .reverse(),
      ),

    /** For older apps, which know no batches: the oldest unread ones. */
    PullOfflineMessages: ({ user: { userCode }, call }) => {
      for (const row of unreadOf(userCode, BATCH)) call('ReceiveMessage', messageOf(row, userCode))
      call('OfflineMessagesReceived')
    },
    Heartbeat: () => undefined,
  },
})

export default hub
