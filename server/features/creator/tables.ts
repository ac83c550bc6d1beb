import { integer, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const ACCEPTED = 1

export const creatorApplications = sqliteTable('creatorApplications', {
  userCode: userColumn().primaryKey(),
  state: integer().notNull(),
  /** The teaching field: a specialty's id. */
  specialID: integer().notNull().default(0),
  title: text().notNull().default(''),
  introduction: text().notNull().default(''),
  /** Out of 5, set by the operator. */
  rating: real().notNull().default(5),
})
