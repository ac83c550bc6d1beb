import { and, asc, count, desc, eq, gt, inArray, lt, lte, max, ne, type SQL } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { chatMessages } from './tables'

type Message = typeof chatMessages.$inferSelect

const { position, fromUserCode, toUserCode, sentAt } = chatMessages

/** As the viewer's phone stores it. */
export const messageOf = ({ payload, sentAt, isRead, isWithheld: _, ...ids }: Message, viewer: string) => ({
  ...payload,
  ...ids,
  timestamp: new Date(sentAt).toISOString(),
  status: ids.fromUserCode === viewer ? 'sent' : isRead ? 'read' : 'received',
})

/** What a user can see, in two parts that each have an index: sent and received, with one partner or with all. */
const visibleTo = (userCode: string, partner?: string) => [
  and(eq(fromUserCode, userCode), partner ? eq(toUserCode, partner) : undefined),
  and(
    eq(toUserCode, userCode),
    partner ? eq(fromUserCode, partner) : undefined,
    ne(fromUserCode, userCode),
    eq(chatMessages.isWithheld, false),
  ),
]

/** The user's next messages after a position, in all conversations, oldest first. */
export const messagesAfter = (userCode: string, after: number, limit: number) =>
  visibleTo(userCode)
    .flatMap((isVisible) =>
      db
        .select()
        .from(chatMessages)
        .where(and(isVisible, gt(position, after)))
        .orderBy(asc(position))
        .limit(limit)
        .all(),
    )
    .sort((one, other) => one.position - other.position)
    .slice(0, limit)

/** The last messages of a conversation before a time, oldest first. */
export const messagesBefore = (userCode: string, partner: string, before: number, limit: number) =>
  visibleTo(userCode, partner)
    .flatMap((isVisible) =>
      db
        .select()
        .from(chatMessages)
        .where(and(isVisible, lt(sentAt, before)))
        .orderBy(desc(sentAt))
        .limit(limit)
        .all(),
    )
    .sort((one, other) => one.sentAt - other.sentAt)
    .slice(-limit)

/** The user's conversations whose last message is before a position, the latest first. */
export function conversationsBefore(userCode: string, before: number, limit: number) {
  const lastPositions = new Map<string, number>()
  visibleTo(userCode).forEach((isVisible, side) => {
    const partner = side ? fromUserCode : toUserCode
    const rows = db
      .select({ partner, last: max(position) })
      .from(chatMessages)
      .where(isVisible)
      .groupBy(partner)
      .all()
    for (const { partner, last } of rows) lastPositions.set(partner, Math.max(last!, lastPositions.get(partner) ?? 0))
  })
  return Array.from(lastPositions, ([partner, last]) => ({ partner, last }))
    .filter(({ last }) => last < before)
    .sort((one, other) => other.last - one.last)
    .slice(0, limit)
}

const isUnreadBy = (userCode: string) => and(eq(toUserCode, userCode), eq(chatMessages.isRead, false))

export const unreadOf = (userCode: string, limit: number) =>
  db.select().from(chatMessages).where(isUnreadBy(userCode)).orderBy(asc(sentAt)).limit(limit).all()

export const unreadCountsOf = (userCode: string) =>
  Object.fromEntries(
    db
      .select({ sender: fromUserCode, total: count() })
      .from(chatMessages)
      .where(isUnreadBy(userCode))
      .groupBy(fromUserCode)
      .all()
      .map(({ sender, total }) => [sender, total]),
  )

export const markRead = (userCode: string, sender: string, only?: SQL) =>
  db
    .update(chatMessages)
    .set({ isRead: true })
    .where(and(isUnreadBy(userCode), eq(fromUserCode, sender), only))
    .run()

/** Those messages and all before them: a phone that has only the latest ones can't name the rest. */
export function isUpTo(messageIds: string[]) {
  const latest = db
    .select({ position: max(position) })
    .from(chatMessages)
    .where(inArray(chatMessages.messageId, messageIds))
    .get()
  return lte(position, latest?.position ?? 0)
}

const lastSentAt = (from: string, to: string) =>
  db
    .select({ time: max(sentAt) })
    .from(chatMessages)
    .where(and(eq(fromUserCode, from), eq(toUserCode, to)))
    .get()?.time ?? 0

/** Phones sort a conversation by time, so its times rise strictly. */
export const nextSentAt = (one: string, other: string) =>
  Math.max(now(), lastSentAt(one, other) + 1, lastSentAt(other, one) + 1)

/** Follows the clock: what is written in a new or restored database comes after all that phones have of the former. */
export function nextPosition() {
  const latest = db
    .select({ position: max(position) })
    .from(chatMessages)
    .get()
  return Math.max(now(), (latest?.position ?? 0) + 1)
}

export const findSent = (sender: string, tempMessageId: string) =>
  db
    .select()
    .from(chatMessages)
    .where(and(eq(fromUserCode, sender), eq(chatMessages.tempMessageId, tempMessageId)))
    .get()
