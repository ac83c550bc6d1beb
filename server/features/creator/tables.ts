import { integer, sqliteTable } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const creatorApplications = sqliteTable('creatorApplications', {
  userCode: userColumn().primaryKey(),
  state: integer().notNull(),
})
