import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const orders = sqliteTable(
  'orders',
  {
    id: text().primaryKey(),
    payer: userColumn(),
    /** The kind of product, and which one of that kind. */
    product: text().notNull(),
    subject: text().notNull(),
    cents: integer().notNull(),
    state: text({ enum: ['open', 'paid', 'delivered'] }).notNull(),
    createdAt: integer().notNull(),
  },
  (table) => [index('orders_payer').on(table.payer), index('orders_state').on(table.state, table.createdAt)],
)
