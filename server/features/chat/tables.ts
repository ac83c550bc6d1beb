import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const chatMessages = sqliteTable(
  'chatMessages',
  {
    messageId: text().primaryKey(),
    fromUserCode: userColumn(),
    toUserCode: userColumn(),
    /** The sender's own id: a message that arrives again is the same message. */
    tempMessageId: text().notNull(),
    sentAt: integer().notNull(),
    isRead: integer({ mode: 'boolean' }).notNull().default(false),
    payload: text({ mode: 'json' }).$type<object>().notNull(),
  },
  (table) => [
    uniqueIndex('chatMessages_sender').on(table.fromUserCode, table.tempMessageId),
    index('chatMessages_unread').on(table.toUserCode, table.isRead, table.sentAt),
    index('chatMessages_conversation').on(table.fromUserCode, table.toUserCode, table.sentAt),
  ],
)
