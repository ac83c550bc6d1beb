import { randomUUID } from 'node:crypto'
import { and, count, desc, eq, inArray, max, or, type SQL } from 'drizzle-orm'
import * as v from 'valibot'
import { MAX_MESSAGE_LENGTH, MAX_READ_IDS } from '@contract/chat'
import { text } from '@contract/fields'
import { accountOf } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { parse, refuse } from '../../kernel/endpoint'
import { createHub, type Hub, type HubClient } from '../../kernel/hub'
import { uploadAt } from '../../kernel/uploads'
import { chatMessages } from './tables'

const HISTORY_LENGTH = 200

const payloadSchema = v.pipe(
  text(32_000),
  v.parseJson(),
  v.looseObject({
    tempMessageId: v.optional(text(), () => randomUUID()),
    content: v.optional(text(MAX_MESSAGE_LENGTH), ''),
    messageType: v.optional(text(), 'text'),
  }),
)
const idsSchema = v.pipe(v.array(text()), v.maxLength(MAX_READ_IDS))

const messageOf = ({ payload, messageId, fromUserCode, toUserCode, sentAt }: typeof chatMessages.$inferSelect) => ({
  ...payload,
  messageId,
  fromUserCode,
  toUserCode,
  timestamp: new Date(sentAt).toISOString(),
})

const isUnreadBy = (userCode: string) => and(eq(chatMessages.toUserCode, userCode), eq(chatMessages.isRead, false))

const unreadOf = (userCode: string) =>
  db.select().from(chatMessages).where(isUnreadBy(userCode)).orderBy(chatMessages.sentAt).all()

const unreadCountsOf = (userCode: string) =>
  Object.fromEntries(
    db
      .select({ sender: chatMessages.fromUserCode, total: count() })
      .from(chatMessages)
      .where(isUnreadBy(userCode))
      .groupBy(chatMessages.fromUserCode)
      .all()
      .map(({ sender, total }) => [sender, total]),
  )

const lastSentAt = (fromUserCode: string, toUserCode: string) =>
  db
    .select({ time: max(chatMessages.sentAt) })
    .from(chatMessages)
    .where(and(eq(chatMessages.fromUserCode, fromUserCode), eq(chatMessages.toUserCode, toUserCode)))
    .get()?.time ?? 0

/** Phones sort a conversation by time, so its times rise strictly. */
const nextSentAt = (one: string, other: string) =>
  Math.max(now(), lastSentAt(one, other) + 1, lastSentAt(other, one) + 1)

/** The receiver may know this server under another host than the sender does. */
function withoutOwnHost(payload: v.InferOutput<typeof payloadSchema>) {
  for (const field of ['mediaUrl', 'mediaThumb']) {
    const address = String(payload[field])
    if (URL.canParse(address) && uploadAt(address)) payload[field] = address.slice(address.indexOf('/uploads/'))
  }
  return payload
}

function sendMessage({ user: { userCode: fromUserCode } }: HubClient, receiver: unknown, json: unknown) {
  const toUserCode = parse(text(), receiver)
  if (accountOf(toUserCode)?.cancelled !== false) refuse('接收者不存在')
  const payload = withoutOwnHost(parse(payloadSchema, json))
  const { tempMessageId } = payload
  const isRead = toUserCode === fromUserCode
  const known = db
    .select()
    .from(chatMessages)
    .where(and(eq(chatMessages.fromUserCode, fromUserCode), eq(chatMessages.tempMessageId, tempMessageId)))
    .get()
  const row = known ?? {
    messageId: randomUUID(),
    fromUserCode,
    toUserCode,
    tempMessageId,
    sentAt: nextSentAt(fromUserCode, toUserCode),
    isRead,
    payload,
  }
  const message = messageOf(row)
  if (!known) {
    db.insert(chatMessages).values(row).run()
    if (!isRead) for (const client of hub.clientsOf(toUserCode)) client.call('ReceiveMessage', message)
  }
  // A repeated send is echoed too: the first echo, which carries the stored time, may have been lost.
  for (const client of hub.clientsOf(fromUserCode)) client.call('MessageEcho', { message, tempMessageId })
  return { messageId: row.messageId, delivered: hub.clientsOf(toUserCode).length > 0 }
}

/** Once nothing from the sender is unread, the reader's other phones clear their badge. */
function markAsRead(reader: HubClient, peer: unknown, only?: SQL) {
  const { userCode } = reader.user
  const sender = parse(text(), peer)
  db.update(chatMessages)
    .set({ isRead: true })
    .where(and(isUnreadBy(userCode), eq(chatMessages.fromUserCode, sender), only))
    .run()
  const otherPhones = hub.clientsOf(userCode).filter((client) => client !== reader)
  if (otherPhones.length && !unreadCountsOf(userCode)[sender]) {
    for (const client of otherPhones) client.call('MessageRead', sender)
  }
  return true
}

/** The latest messages that the offline pull leaves out: the user's own and those already read. Oldest first. */
const historyOf = (userCode: string) =>
  db
    .select()
    .from(chatMessages)
    .where(
      or(
        eq(chatMessages.fromUserCode, userCode),
        and(eq(chatMessages.toUserCode, userCode), eq(chatMessages.isRead, true)),
      ),
    )
    .orderBy(desc(chatMessages.sentAt))
    .limit(HISTORY_LENGTH)
    .all()
    .reverse()
    .map(messageOf)

const hub: Hub = createHub('/chatHub', {
  methods: {
    SendMessage: sendMessage,
    /** For older apps: it also clears messages that are still on their way to the phone. */
    MarkAsRead: (reader, sender) => markAsRead(reader, sender),
    MarkMessagesAsRead: (reader, sender, ids) =>
      markAsRead(reader, sender, inArray(chatMessages.messageId, parse(idsSchema, ids))),
    GetUnreadCount: ({ user }) => unreadCountsOf(user.userCode),
    GetRecentMessages: ({ user }) => historyOf(user.userCode),
    PullOfflineMessages: ({ user, call }) => {
      for (const row of unreadOf(user.userCode)) call('ReceiveMessage', messageOf(row))
      call('OfflineMessagesReceived')
    },
    Heartbeat: () => undefined,
  },
})

export default hub
