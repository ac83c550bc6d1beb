import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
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

/** What counts once and expires: verification codes, proofs of a phone number, WeChat's grants. */
export const grants = sqliteTable(
  'grants',
  { keyHash: text().primaryKey(), value: text().notNull(), expiresAt: integer().notNull() },
  (table) => [index('grants_expiry').on(table.expiresAt)],
)
