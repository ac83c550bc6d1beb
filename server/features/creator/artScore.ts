/*
 * Derives a creator's art-score totals and paged history from the ledger entries, with no stored
 * balance. Both exported reads first book the lapse of what earlier years left over, so a read may
 * write an entry.
 */
import dayjs from 'dayjs'
import { and, desc, eq, gt, lt, sum, type SQL } from 'drizzle-orm'
import type { ArtScoreEntry, ArtScoreSummary } from '@contract/creator/artScore'
import { localTime, now } from '../../kernel/clock'
import { countRows, db } from '../../kernel/database'
import { offsetOf } from '../../kernel/endpoint'
import { creatorOf } from './creators'
import { artScoreEntries as entries } from './tables'

/**
 * The sum over no rows is null, which Number turns into 0.
 */
const sumOf = (userCode: string, filter?: SQL) =>
  Number(
    db
      .select({ total: sum(entries.amount) })
      .from(entries)
      .where(and(eq(entries.userCode, userCode), filter))
      .get()!.total,
  )

/** What was left at the end of last year lapses; it is booked when somebody first looks. */
function bookExpiry(userCode: string) {
  const newYear = dayjs(now()).startOf('year').valueOf()
  const left = sumOf(userCode, lt(entries.createdAt, newYear))
  if (left <= 0) return
  // Dated one millisecond before the new year, the entry falls within the sum above. With 105 left
  // it books -105, so the next call finds 0 and returns.
  db.insert(entries)
    .values({ userCode, kind: 'expiry', title: '艺能到期', amount: -left, createdAt: newYear - 1 })
    .run()
}

export function artScoreSummaryOf(userCode: string): ArtScoreSummary {
  bookExpiry(userCode)
  const acceptedAt = creatorOf(userCode)?.acceptedAt
  // Spending and expiry are negative amounts and so leave the total unchanged. The day count
  // starts at 1: 36 hours after acceptance it is 1 + 1 = 2.
  return {
    totalArtScore: sumOf(userCode, gt(entries.amount, 0)),
    lastArtScoreRemain: sumOf(userCode),
    authenticationDayCount: acceptedAt ? dayjs(now()).diff(acceptedAt, 'day') + 1 : 0,
  }
}

/** Newest first. */
export function artScoreLedgerOf(userCode: string, page: number, size: number) {
  bookExpiry(userCode)
  const isOwn = eq(entries.userCode, userCode)
  // The id settles ties in createdAt, so that entries keep their order from page to page.
  const rows = db
    .select()
    .from(entries)
    .where(isOwn)
    .orderBy(desc(entries.createdAt), desc(entries.id))
    .limit(size)
    .offset(offsetOf(page, size))
    .all()
  return {
    taskDetails: rows.map((row): ArtScoreEntry => ({
      ID: row.id,
      ArtTypeName: row.title,
      ArtType: row.kind,
      TaskExchangeID: row.taskId,
      CreateTime: localTime(row.createdAt),
      ArtScore: row.amount,
    })),
    totalRecords: countRows(entries, isOwn),
  }
}
