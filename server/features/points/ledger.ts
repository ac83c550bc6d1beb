import { eq, sql, type SQL } from 'drizzle-orm'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { ledger } from './tables'

export const POINTS_LIFETIME = 365 * DAY

const sumWhere = (condition: SQL) => sql<number>`coalesce(sum(${ledger.amount}) filter (where ${condition}), 0)`

function write(userCode: string, amount: number, balanceAfter: number, source: string, remark = '') {
  db.insert(ledger).values({ userCode, amount, balanceAfter, source, remark, createdAt: now() }).run()
  return balanceAfter
}

/** The ledger's sums. Spending uses the oldest points first; what is left of those past their lifetime is written off. */
export function totalsOf(userCode: string) {
  const { earned, spent, outdated } = db
    .select({
      earned: sumWhere(sql`${ledger.amount} > 0`),
      spent: sumWhere(sql`${ledger.amount} < 0`),
      outdated: sumWhere(sql`${ledger.amount} > 0 and ${ledger.createdAt} <= ${now() - POINTS_LIFETIME}`),
    })
    .from(ledger)
    .where(eq(ledger.userCode, userCode))
    .get()!
  const expired = outdated + spent
  const balance = expired > 0 ? write(userCode, -expired, earned - outdated, 'Velmora过期') : earned + spent
  return { earned, balance }
}

/** Earns or, with a negative amount, spends. Refuses to take the balance below 0. */
export function addPoints(userCode: string, amount: number, source: string, remark?: string) {
  const balanceAfter = totalsOf(userCode).balance + amount
  if (balanceAfter < 0) refuse('Velmora不足', 202)
  if (amount) write(userCode, amount, balanceAfter, source, remark)
}
