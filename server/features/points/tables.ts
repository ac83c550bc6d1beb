/*
 * Defines the SQLite tables for points, sign-ins, daily tasks, prizes and avatar items. Composite
 * primary keys carry the rules about what may happen once, so a duplicate insert fails even if the
 * code before it let it through. Times are stored as numbers and days as text.
 */
import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

/**
 * Stored as 0 or 1, so a sum over the column counts the true rows.
 */
const flag = () => integer({ mode: 'boolean' }).notNull().default(false)

/**
 * Amounts are signed, with spending below zero, and balanceAfter is the running total. The index
 * holds the amount as well, so a user's sums over time can be read from it alone.
 */
export const ledger = sqliteTable(
  'pointsLedger',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    amount: integer().notNull(),
    balanceAfter: integer().notNull(),
    source: text().notNull(),
    remark: text().notNull(),
    createdAt: integer().notNull(),
  },
  (table) => [index('pointsLedger_user').on(table.userCode, table.createdAt, table.amount)],
)

/**
 * Free draws are kept here as a plain counter, while points are kept as entries in the ledger.
 */
export const pointsAccounts = sqliteTable('pointsAccounts', {
  userCode: userColumn().primaryKey(),
  freeDraws: integer().notNull().default(0),
  signReminder: flag(),
})

/**
 * One row per user and day. The reward is stored with it, so changing the weekday rewards leaves
 * past sign-ins as they were.
 */
export const signIns = sqliteTable(
  'dailySignIns',
  {
    userCode: userColumn(),
    date: text().notNull(),
    velMoraReward: integer().notNull(),
    lotteryChance: integer().notNull(),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.date] })],
)

/**
 * A row is one counted subject, so today's progress is a number of rows, and each is claimed
 * separately.
 */
export const taskCompletions = sqliteTable(
  'taskCompletions',
  {
    userCode: userColumn(),
    date: text().notNull(),
    taskType: integer().notNull(),
    subject: text().notNull(),
    isClaimed: flag(),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.date, table.taskType, table.subject] })],
)

export const wonPrizes = sqliteTable(
  'wonPrizes',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    prizeName: text().notNull(),
    imageUrl: text().notNull(),
    createdAt: integer().notNull(),
  },
  (table) => [index('wonPrizes_user').on(table.userCode)],
)

export const items = sqliteTable('dressingItems', {
  exchangeId: integer().primaryKey(),
  itemType: integer().notNull(),
  itemName: text().notNull(),
  description: text().notNull(),
  imageUrl: text().notNull(),
  velMoraCost: integer().notNull(),
  stock: integer().notNull(),
  exchangedCount: integer().notNull(),
  isListed: flag(),
})

/**
 * A user has at most one row per item, whether it is worn or not.
 */
export const ownedItems = sqliteTable(
  'ownedDressingItems',
  {
    userCode: userColumn(),
    exchangeId: integer()
      .notNull()
      .references(() => items.exchangeId),
    expiresAt: integer().notNull(),
    isWorn: flag(),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.exchangeId] })],
)
