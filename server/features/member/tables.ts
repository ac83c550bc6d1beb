import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const memberOrders = sqliteTable('memberOrders', { id: text().primaryKey(), payer: userColumn() })
