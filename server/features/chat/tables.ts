import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const chatMessages = sqliteTable(
  'chatMessages',
  {
    /** Rises with every message, so that a phone can ask for what came after its last one. */
    position: integer().primaryKey(),
    messageId: text().notNull().unique(),
    fromUserCode: userColumn(),
    toUserCode: userColumn(),
    /** The sender's own id: a message that arrives again is the same message. */
    tempMessageId: text().notNull(),
    sentAt: integer().notNull(),
    isRead: integer({ mode: 'boolean' }).notNull().default(false),
    /** The receiver has blocked the sender, who doesn't learn of it. */
    isWithheld: integer({ mode: 'boolean' }).notNull().default(false),
    payload: text({ mode: 'json' }).$type<object>().notNull(),
  },
  (table) => [
    uniqueIndex('chatMessages_sender').on(table.fromUserCode, table.tempMessageId),
    index('chatMessages_sent').on(table.fromUserCode, table.position),
    index('chatMessages_received').on(table.toUserCode, table.position),
    index('chatMessages_unread').on(table.toUserCode, table.isRead, table.sentAt),
    index('chatMessages_conversation').on(table.fromUserCode, table.toUserCode, table.sentAt),
  ],
)
