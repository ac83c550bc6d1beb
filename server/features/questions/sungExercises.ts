/*
 * Keeps one row per user and exercise with the latest verdict on the singing. The composite
 * primary key guarantees this, and both the upsert and the count of singers rely on it.
 */
import { count, eq, sql } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { sungExercises } from './tables'

/** Whether each exercise, by its id, was sung well. */
export type SungResults = Map<number, boolean>

const selectOfUser = db
  .select()
  .from(sungExercises)
  .where(eq(sungExercises.userCode, sql.placeholder('userCode')))
  .prepare()

export const sungResultsOf = (userCode: string): SungResults =>
  new Map(selectOfUser.all({ userCode }).map(({ exerciseID, isGood }) => [exerciseID, isGood]))

/**
 * Counting rows counts people: someone who sang an exercise three times, well or badly, adds 1.
 */
const selectSingerCount = db
  .select({ total: count() })
  .from(sungExercises)
  .where(eq(sungExercises.exerciseID, sql.placeholder('exerciseID')))
  .prepare()

export const countSingers = (exerciseID: number) => selectSingerCount.get({ exerciseID })!.total

/**
 * The latest result wins, so a poor repeat turns an earlier true into false.
 */
export const saveSungResult = (userCode: string, exerciseID: number, isGood: boolean) =>
  db
    .insert(sungExercises)
    .values({ userCode, exerciseID, isGood })
    .onConflictDoUpdate({ target: [sungExercises.userCode, sungExercises.exerciseID], set: { isGood } })
    .run()
