/*
 * Shapes monthly ledgers for the wallet: it lists recent months, pairs them with their ledgers,
 * filters and orders the rows of a direction, and formats amounts. `statusClasses` is the one
 * table behind a status's colour, rank and failure, so a new status text belongs there.
 * `monthEntriesOf` relies on `months` and `ledgers` sharing their index.
 */
import { centsOf, formatAmount, getAbsoluteAmount } from '@/common/wallet/amounts'
import { dayjs } from '@/utils/timeUtils'
import type { Amount, LedgerGroup, MonthLedger } from '@contract/wallet'

export type Direction = 'income' | 'expense'

interface Totals {
  TotalIncome: Amount
  /** Negative. */
  TotalExpense: Amount
}

export interface MonthEntry extends Totals {
  /** "YYYY-MM". */
  month: string
  logTypeTotals: LedgerGroup[]
}

export const RECENT_MONTHS = 6

export const directionNames: Record<Direction, string> = { income: '收入', expense: '支出' }

/** In the order of a month's rows, after those of any other status. */
const statusClasses: { texts: string[]; color: string; hasFailed?: true }[] = [
  { texts: ['处理中', '提现处理中'], color: 'text-gold-dark' },
  { texts: ['提现失败', '失败'], color: 'text-accent', hasFailed: true },
  { texts: ['已到账', '提现成功'], color: 'text-success' },
]

/**
 * Gives -1 for an unlisted status, which is why such rows sort ahead of the listed ones.
 */
const statusRank = (status: string) => statusClasses.findIndex(({ texts }) => texts.includes(status))

/**
 * For an unlisted status the index -1 yields undefined, so it has no colour and doesn't count as
 * failed.
 */
const statusClass = (status: string) => statusClasses[statusRank(status)]

export const getStatusClass = (status: string) => statusClass(status)?.color

/** The money came back, so no sum counts it. */
export const hasFailed = ({ Status }: LedgerGroup) => statusClass(Status)?.hasFailed === true

/** Newest first. */
export const generateRecentMonths = (today = dayjs()) =>
  Array.from({ length: RECENT_MONTHS }, (_, back) => today.subtract(back, 'month').format('YYYY-MM'))

/**
 * Cuts off the year and its hyphen and keeps a leading zero: "2026-01" gives 01月.
 */
export const monthLabel = (month: string) => `${month.slice(5)}月`

/**
 * Compared in cents and strictly, so a total of 0 belongs to neither direction.
 */
export const hasAmount = (totals: Totals, direction: Direction) =>
  direction === 'income' ? centsOf(totals.TotalIncome) > 0 : centsOf(totals.TotalExpense) < 0

/** Without a sign. */
export const amountText = (totals: Totals, direction: Direction) =>
  formatAmount(getAbsoluteAmount(direction === 'income' ? totals.TotalIncome : totals.TotalExpense))

/**
 * `filter` returns a new array, so sorting leaves the entry's own rows in place. Rows of equal
 * rank keep their order.
 */
export const getFilteredLogTypes = ({ logTypeTotals }: MonthEntry, direction: Direction) =>
  logTypeTotals
    .filter((group) => hasAmount(group, direction))
    .sort((a, b) => statusRank(a.Status) - statusRank(b.Status))

/** The months that have arrived and have a row in this direction, if only of money that came back. */
export const monthEntriesOf = (months: string[], ledgers: (MonthLedger | null | undefined)[], direction: Direction) =>
  months
    .flatMap((month, place): MonthEntry[] => {
      // A ledger that is null or absent becomes an empty object without a `resultList`, so its
      // month is left out rather than shown with zeros.
      const { totalIncome, totalExpense, resultList } = ledgers[place] ?? {}
      if (!Array.isArray(resultList)) return []
      return [{ month, TotalIncome: totalIncome ?? 0, TotalExpense: totalExpense ?? 0, logTypeTotals: resultList }]
    })
    .filter((entry) => getFilteredLogTypes(entry, direction).length)
