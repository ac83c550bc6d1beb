/*
 * Books wallet entries and works out balances, earnings and monthly totals from them. No total is
 * stored: each is a sum over one owner's rows, narrowed by period, kind or status. Withdrawals are
 * negative, so a plain sum gives the balance. Sums stay in whole cents until `monthLedgerOf` turns
 * them into yuan.
 */
import dayjs from 'dayjs'
import { and, between, count, eq, inArray, lt, ne, sql, type SQL } from 'drizzle-orm'
import type { MonthLedger } from '@contract/wallet'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { walletEntries } from './tables'

type Entry = typeof walletEntries.$inferSelect

export const TEACHER_PERCENT = 70

const descriptions: Record<Entry['kind'], string> = {
  courseSale: '课程销售',
  creatorBonus: '创作激励',
  withdrawal: '提现',
  refund: '提现退回',
}

const statusTexts: Record<Entry['status'], string> = { pending: '处理中', failed: '提现失败', done: '已到账' }

/** The teacher's share of a purchase, to the nearest cent. */
export const saleEntry = (teacher: string, purchase: { id: number; cents: number; createdAt: number }) => ({
  owner: teacher,
  kind: 'courseSale' as const,
  cents: Math.round((purchase.cents * TEACHER_PERCENT) / 100),
  purchaseId: purchase.id,
  createdAt: purchase.createdAt,
})

/**
 * Returns the stored row, whose id a withdrawal needs for its review. A second entry for the same
 * `purchaseId` violates the unique column and throws.
 */
export const bookEntry = (entry: typeof walletEntries.$inferInsert) =>
  db.insert(walletEntries).values(entry).returning().get()

/**
 * SQL's `sum` over no rows is null; this makes it 0.
 */
const totalCents = sql<number>`coalesce(sum(${walletEntries.cents}), 0)`

/**
 * `and` drops an undefined filter, which leaves all the owner's entries. An aggregate without
 * grouping yields exactly one row, hence the `!`.
 */
const sumOf = (owner: string, filter?: SQL) =>
  db
    .select({ totalCents })
    .from(walletEntries)
    .where(and(eq(walletEntries.owner, owner), filter))
    .get()!.totalCents

function isDuring(date: string, period: 'day' | 'month') {
  const time = dayjs(date)
  if (!time.isValid()) refuse('日期不正确')
  // Local time, both ends included: the day 2040-03-02 runs from 00:00:00.000 to 23:59:59.999.
  return between(walletEntries.createdAt, time.startOf(period).valueOf(), time.endOf(period).valueOf())
}

/** In cents. */
export const balanceOf = (owner: string) => sumOf(owner)

/** A withdrawal that came back is not earned. */
const isEarned = inArray(walletEntries.kind, ['courseSale', 'creatorBonus'])

/** In cents. */
export const earningsOf = (owner: string, date: string, period: 'day' | 'month') =>
  sumOf(owner, and(isEarned, isDuring(date, period)))

/** Nor is it spent: it stays in the list, but no total counts it. */
const isSpent = and(lt(walletEntries.cents, 0), ne(walletEntries.status, 'failed'))

/** Both totals, and the groups of one direction. */
export function monthLedgerOf(owner: string, month: string, direction: 'income' | 'expense'): MonthLedger {
  const during = isDuring(month, 'month')
  // A refund is in neither list, being positive but not of an earned kind.
  const filters = {
    income: and(during, isEarned),
    expense: and(during, lt(walletEntries.cents, 0)),
  }
  const groups = db
    .select({ kind: walletEntries.kind, status: walletEntries.status, cents: totalCents, entries: count() })
    .from(walletEntries)
    .where(and(eq(walletEntries.owner, owner), filters[direction]))
    .groupBy(walletEntries.kind, walletEntries.status)
    .all()
  // Each group's sum goes to one side by its sign: -30030 cents gives an income of 0 and an
  // expense of -300.3. Expenses stay negative.
  return {
    totalIncome: sumOf(owner, filters.income) / 100,
    totalExpense: sumOf(owner, and(during, isSpent)) / 100,
    resultList: groups.map(({ kind, status, cents, entries }) => ({
      Description: descriptions[kind],
      Status: statusTexts[status],
      TotalIncome: Math.max(cents, 0) / 100,
      TotalExpense: Math.min(cents, 0) / 100,
      RecordCount: entries,
    })),
  }
}
