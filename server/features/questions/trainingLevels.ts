/*
 * Holds the difficulty assigned to a user for each knowledge point and moves it by at most one
 * step per training. A point without a row counts as level 1.
 */
import { and, eq, sql } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { points } from './bank'
import { trainingLevels } from './tables'

const selectLevel = db
  .select()
  .from(trainingLevels)
  .where(
    and(
      eq(trainingLevels.userCode, sql.placeholder('userCode')),
      eq(trainingLevels.pointID, sql.placeholder('pointID')),
    ),
  )
  .prepare()

export const trainingLevel = (userCode: string, pointID: string) => selectLevel.get({ userCode, pointID })?.level ?? 1

/** A training with at least four right answers out of five raises a point's difficulty, less than half lowers it. */
export function saveTrainingResult(userCode: string, pointID: string, shareOfRight: number) {
  // Unknown points are ignored silently, so no rows arise for them.
  if (!points.some(({ id }) => id === pointID)) return
  const step = shareOfRight >= 0.8 ? 1 : shareOfRight < 0.5 ? -1 : 0
  // The level stays within 1 to 5: at 5, a share of 0.9 leaves 5; at 1, a share of 0.4 leaves 1.
  const level = Math.min(5, Math.max(1, trainingLevel(userCode, pointID) + step))
  db.insert(trainingLevels)
    .values({ userCode, pointID, level })
    .onConflictDoUpdate({ target: [trainingLevels.userCode, trainingLevels.pointID], set: { level } })
    .run()
}
