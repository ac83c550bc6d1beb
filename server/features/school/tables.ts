import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const schools = sqliteTable('schools', {
  id: integer().primaryKey(),
  name: text().notNull(),
})

export const schoolMembers = sqliteTable(
  'schoolMembers',
  {
    userCode: userColumn(),
    schoolID: integer()
      .notNull()
      .references(() => schools.id),
    /** "1" or "5" administrator, "2" teacher, "101" student. */
    role: text().notNull(),
  },
  (table) => [
    primaryKey({ columns: [table.userCode, table.schoolID] }),
    index('schoolMembers_school').on(table.schoolID),
  ],
)
