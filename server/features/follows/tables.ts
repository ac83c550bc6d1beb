import { index, integer, primaryKey, sqliteTable, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const follows = sqliteTable(
  'follows',
  {
    id: integer().primaryKey(),
    follower: userColumn(),
    followee: userColumn(),
    createdAt: integer().notNull(),
    /** Whether the followee has seen this fan. */
    isRead: integer({ mode: 'boolean' }).notNull().default(false),
  },
  (table) => [
    uniqueIndex('follows_pair').on(table.follower, table.followee),
    index('follows_fans').on(table.followee, table.isRead),
  ],
)

/** Whose messages and comments a user doesn't want to see. */
export const blocks = sqliteTable('blocks', { userCode: userColumn(), blocked: userColumn() }, (table) => [
  primaryKey({ columns: [table.userCode, table.blocked] }),
])
