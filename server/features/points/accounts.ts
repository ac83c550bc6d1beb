/*
 * Keeps a user's free draws and reminder setting; reading a user without a row yields defaults and
 * creates nothing.
 */
import { eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { pointsAccounts } from './tables'

export const pointsAccountOf = (userCode: string) =>
  db.select().from(pointsAccounts).where(eq(pointsAccounts.userCode, userCode)).get() ?? {
    freeDraws: 0,
    signReminder: false,
  }

/**
 * On conflict only the given column is updated, so the other keeps its value.
 */
export const updatePointsAccount = (userCode: string, set: { freeDraws: number } | { signReminder: boolean }) =>
  db
    .insert(pointsAccounts)
    .values({ userCode, ...set })
    .onConflictDoUpdate({ target: pointsAccounts.userCode, set })
    .run()

export function addFreeDraws(userCode: string, amount: number) {
  const freeDraws = pointsAccountOf(userCode).freeDraws + amount
  // Checked before writing: taking 1 draw from 0 gives -1 and is refused.
  if (freeDraws < 0) refuse('抽奖次数不足', 202)
  updatePointsAccount(userCode, { freeDraws })
}
