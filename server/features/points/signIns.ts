/*
 * Decides what a sign-in is worth, reads a user's sign-ins and works out the current streak. Days
 * are handled as local date strings, so they can be compared and kept in a set.
 */
import dayjs from 'dayjs'
import { desc, eq } from 'drizzle-orm'
import type { SignReward } from '@contract/points'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { localDate } from './dates'
import { signIns } from './tables'

/** Points and free draws, Sunday to Saturday. */
const weekdayRewards = [
  [10, 0],
  [2, 0],
  [3, 0],
  [5, 1],
  [5, 0],
  [8, 0],
  [5, 1],
] as const

/**
 * The weekday picks the row: 2026-03-04 is a Wednesday, day 3, which gives 5 points and one draw.
 */
export function signRewardOn(date: string): SignReward {
  const [velMoraReward, lotteryChance] = weekdayRewards[dayjs(date).day()]!
  return { velMoraReward, lotteryChance }
}

/** The latest first. */
export const signInsOf = (userCode: string) =>
  db
    .select({ date: signIns.date, velMoraReward: signIns.velMoraReward, lotteryChance: signIns.lotteryChance })
    .from(signIns)
    .where(eq(signIns.userCode, userCode))
    .orderBy(desc(signIns.date))
    .all()

export const signedDatesOf = (userCode: string) => new Set(signInsOf(userCode).map(({ date }) => date))

/** A streak that ended yesterday still counts: today can continue it. */
export function streakOf(signedDates: Set<string>) {
  // With sign-ins on the 2nd and 3rd, the streak is 2 on the 3rd and still 2 on the 4th, but 0 on
  // the 5th, because counting then starts at the unsigned 4th.
  const last = dayjs(now()).subtract(signedDates.has(localDate()) ? 0 : 1, 'day')
  let streak = 0
  while (signedDates.has(localDate(last.subtract(streak, 'day')))) streak++
  return streak
}
