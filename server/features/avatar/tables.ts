import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

/** Whoever has no row here, or an empty address, is shown by a drawn picture. */
export const avatars = sqliteTable('avatars', {
  userCode: userColumn().primaryKey(),
  address: text().notNull(),
  changedAt: integer().notNull(),
})
