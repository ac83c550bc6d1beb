import { randomUUID } from 'node:crypto'
import { and, eq } from 'drizzle-orm'
import * as v from 'valibot'
import { text } from '@contract/fields'
import { accountOf } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { parse, refuse } from '../../kernel/endpoint'
import { createHub, type Hub, type HubClient } from '../../kernel/hub'
import { chatMessages } from './tables'

const payloadSchema = v.pipe(
  text(32_000),
  v.parseJson(),
  v.looseObject({ tempMessageId: v.optional(text(), () => randomUUID()) }),
)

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

function sendMessage({ user: { userCode: fromUserCode } }: HubClient, receiver: unknown, json: unknown) {
  const toUserCode = parse(text(), receiver)
  if (!accountOf(toUserCode)) refuse('接收者不存在')
  const payload = parse(payloadSchema, json)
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
    sentAt: now(),
    isRead,
    payload,
  }
  if (!known) {
    db.insert(chatMessages).values(row).run()
    const message = messageOf(row)
    for (const client of hub.clientsOf(fromUserCode)) client.call('MessageEcho', { message, tempMessageId })
    if (!isRead) for (const client of hub.clientsOf(toUserCode)) client.call('ReceiveMessage', message)
  }
  return { messageId: row.messageId, delivered: hub.clientsOf(toUserCode).length > 0 }
}

function markAsRead(reader: HubClient, peer: unknown) {
  const { userCode } = reader.user
  const sender = parse(text(), peer)
  db.update(chatMessages)
    .set({ isRead: true })
    .where(and(isUnreadBy(userCode), eq(chatMessages.fromUserCode, sender)))
    .run()
  for (const client of hub.clientsOf(userCode)) if (client !== reader) client.call('MessageRead', sender)
  return true
}

const hub: Hub = createHub('/chatHub', {
  methods: {
    SendMessage: sendMessage,
    MarkAsRead: markAsRead,
    GetUnreadCount: ({ user }) => {
      const counts: Record<string, number> = {}
      for (const { fromUserCode } of unreadOf(user.userCode)) counts[fromUserCode] = (counts[fromUserCode] ?? 0) + 1
      return counts
    },
    PullOfflineMessages: ({ user, call }) => {
      for (const row of unreadOf(user.userCode)) call('ReceiveMessage', messageOf(row))
      call('OfflineMessagesReceived')
    },
    Heartbeat: () => undefined,
  },
})

export default hub
