import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const certificates = sqliteTable('certificates', {
  userCode: userColumn().primaryKey(),
  name: text().notNull().default(''),
  idCardNub: text().notNull().default(''),
  portrait: text().notNull().default(''),
  national: text().notNull().default(''),
  /** "1" confirmed, "0" under review, "-1" refused. */
  realNameCheck: text().notNull().default('0'),
})
