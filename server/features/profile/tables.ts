import { integer, primaryKey, sqliteTable } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

/** One row for each day on which a user opened the app. */
export const activeDays = sqliteTable(
  'activeDays',
  {
    userCode: userColumn(),
    day: integer().notNull(),
    questions: integer().notNull().default(0),
    studySeconds: integer().notNull().default(0),
    videoSeconds: integer().notNull().default(0),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.day] })],
)

/** The level that a user was last told of. */
export const announcedLevels = sqliteTable('announcedLevels', {
  userCode: userColumn().primaryKey(),
  level: integer().notNull(),
})
