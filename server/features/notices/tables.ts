import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const systemMessages = sqliteTable(
  'systemMessages',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    messageType: integer().notNull(),
    bigMessageType: integer().notNull(),
    creatTime: text().notNull(),
    isRead: integer().notNull().default(0),
    /** What only some types carry, such as their exam. */
    details: text({ mode: 'json' }).$type<object>().notNull(),
  },
  (table) => [index('systemMessages_user').on(table.userCode, table.creatTime)],
)

export const unreadCounts = sqliteTable('unreadCounts', {
  userCode: userColumn().primaryKey(),
  sumCount: integer().notNull().default(0),
  likeMsgCount: integer().notNull().default(0),
  userMsgCount: integer().notNull().default(0),
  commentMsgCount: integer().notNull().default(0),
})
