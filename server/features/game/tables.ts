import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const gameLevels = sqliteTable('gameLevels', {
  userCode: userColumn().primaryKey(),
  myLevel: text().notNull().default('1'),
  myScore: integer().notNull().default(0),
  maxScore: integer().notNull().default(0),
})
