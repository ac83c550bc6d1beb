import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { AccountDetails, AccountType } from '@contract/wallet/accountTypes'
import { userColumn } from '../../kernel/tables'

/** The ledger. A balance is the sum of its owner's entries; only an entry's status ever changes, and its payee is erased with the account. */
export const walletEntries = sqliteTable(
  'walletEntries',
  {
    id: integer().primaryKey(),
    owner: userColumn(),
    kind: text({ enum: ['courseSale', 'creatorBonus', 'withdrawal', 'refund'] }).notNull(),
    /** Negative for a withdrawal. */
    cents: integer().notNull(),
    status: text({ enum: ['pending', 'failed', 'done'] })
      .notNull()
      .default('done'),
    /** Of a sale: its row in `coursePurchases`. */
    purchaseId: integer().unique(),
    /** Of a withdrawal: a copy, since the account may be deleted before the money is sent. */
    payee: text({ mode: 'json' }).$type<AccountDetails>(),
    createdAt: integer().notNull(),
  },
  (table) => [index('walletEntries_owner').on(table.owner, table.createdAt)],
)

export const bankAccounts = sqliteTable(
  'bankAccounts',
  {
    id: integer().primaryKey({ autoIncrement: true }),
    owner: userColumn(),
    type: text().$type<AccountType>().notNull(),
    details: text({ mode: 'json' }).$type<AccountDetails>().notNull(),
  },
  (table) => [index('bankAccounts_owner').on(table.owner)],
)
