/*
 * Defines the tables for orders, invitations, exchange codes and vouchers. Several rules of the
 * feature rest on the keys here rather than on code.
 */
import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

/**
 * The index on state and time serves the search for expired open orders, which runs whenever an
 * order is issued.
 */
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

/**
 * One code per user and one user per code; making a code relies on both constraints to notice a
 * clash.
 */
export const inviteCodes = sqliteTable('inviteCodes', {
  userCode: userColumn().primaryKey(),
  code: text().notNull().unique(),
})

/**
 * With the invitee as key, nobody can have two inviters, while an inviter may have many invitees.
 */
export const invitations = sqliteTable(
  'invitations',
  { invitee: userColumn().primaryKey(), inviter: userColumn(), createdAt: integer().notNull() },
  (table) => [index('invitations_inviter').on(table.inviter)],
)

/** Each gives a membership, once per user. */
export const exchangeCodes = sqliteTable('exchangeCodes', { code: text().primaryKey() })

/**
 * The joint key lets many users redeem the same code, but each of them only once.
 */
export const redemptions = sqliteTable(
  'redemptions',
  { userCode: userColumn(), code: text().notNull(), createdAt: integer().notNull() },
  (table) => [primaryKey({ columns: [table.userCode, table.code] })],
)

export const vouchers = sqliteTable(
  'vouchers',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    title: text().notNull(),
    days: integer().notNull(),
    source: text().notNull(),
    expiresAt: integer().notNull(),
  },
  (table) => [index('vouchers_user').on(table.userCode)],
)
