/*
 * Groups ledger entries by calendar day and sums what came in and went out.
 */
import { parseTime } from '@/utils/format'
import type { LedgerEntry } from '@contract/points'

/** The newest day first; within a day the order stays. */
export function groupByDay(entries: LedgerEntry[]) {
  const days = new Map<string, { date: string; income: number; expense: number; entries: LedgerEntry[] }>()
  for (const entry of entries) {
    const date = parseTime(entry.createTime, '{y}-{m}-{d}')
    const day = days.get(date) ?? { date, income: 0, expense: 0, entries: [] }
    // Expenses add up as positive numbers: 5, 2 and -10 give income 7 and expense 10.
    day[entry.amount < 0 ? 'expense' : 'income'] += Math.abs(entry.amount)
    day.entries.push(entry)
    days.set(date, day)
  }
  // Dates written year first sort correctly as text.
  return [...days.values()].sort((a, b) => b.date.localeCompare(a.date))
}
