import { integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

/** The id gives the order: a repeated search gets a new row. */
export const searchHistory = sqliteTable(
  'searchHistory',
  { id: integer().primaryKey(), userCode: userColumn(), keyword: text().notNull() },
  (table) => [uniqueIndex('searchHistory_once').on(table.userCode, table.keyword)],
)
