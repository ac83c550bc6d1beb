/*
 * Keeps the wrong-question book: one row for a question that a user got wrong, with a count of
 * right answers since. Saving a mistake replaces the earlier row, and a right answer raises the
 * count until the user's own setting takes the question out. The fixed statements are prepared
 * once when the module loads and run with named values that must match the placeholders in
 * `rowPlaceholders`.
 */
import { desc, eq, sql } from 'drizzle-orm'
import type { RemovalSetting } from '@contract/questions/mistakes'
import { startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import {
  ofUserAndPlate,
  ofUserAndQuestion,
  plateKey,
  rowPlaceholders,
  withQuestions,
  type PointFilter,
} from './questionRows'
import { mistakes, practiceSettings } from './tables'

/**
 * Latest first rests on ids growing with each insert, not on `createdAt`.
 */
const selectOfPlate = db
  .select({ questionID: mistakes.questionID, chosen: mistakes.chosen, createdAt: mistakes.createdAt })
  .from(mistakes)
  .where(ofUserAndPlate(mistakes))
  .orderBy(desc(mistakes.id))
  .prepare()
const deleteOne = db.delete(mistakes).where(ofUserAndQuestion(mistakes)).prepare()
/**
 * `rightSince` is not among the values, so a new row starts with the column's default.
 */
const insertOne = db
  .insert(mistakes)
  .values({ ...rowPlaceholders, chosen: sql.placeholder('chosen') })
  .prepare()
/**
 * Raising and reading happen in one statement, and the returned number is the one after the
 * increase.
 */
const increaseRightSince = db
  .update(mistakes)
  .set({ rightSince: sql`${mistakes.rightSince} + 1` })
  .where(ofUserAndQuestion(mistakes))
  .returning({ rightSince: mistakes.rightSince })
  .prepare()
const selectSettings = db
  .select()
  .from(practiceSettings)
  .where(eq(practiceSettings.userCode, rowPlaceholders.userCode))
  .prepare()

/** The wrong-question book, the latest first. It shows questions of the general bank only. */
export function mistakesOf(userCode: string, filter: PointFilter & { todayError: string }) {
  // A start of 0 lets rows of whatever age pass, so one comparison serves both cases.
  const since = filter.todayError === '1' ? startOfDay() : 0
  return withQuestions(selectOfPlate.all({ userCode, plate: plateKey(filter) }), filter.knowledgePointID).filter(
    ({ question, createdAt }) => question.bank === 'general' && createdAt >= since,
  )
}

export const removeMistake = (userCode: string, questionID: number) => deleteOne.run({ userCode, questionID })

export function saveMistake(row: typeof mistakes.$inferInsert) {
  // Deleting first avoids a second row for the question; the new row also moves it to the top and
  // starts its count afresh.
  deleteOne.run(row)
  insertOne.run(row)
}

/**
 * A user without a saved setting gets 0, which `countRightAnswer` takes as never removing.
 */
export const removalSettingOf = (userCode: string) => selectSettings.get({ userCode })?.removeAfter ?? 0

export const saveRemovalSetting = (userCode: string, removeAfter: RemovalSetting) =>
  db
    .insert(practiceSettings)
    .values({ userCode, removeAfter })
    .onConflictDoUpdate({ target: practiceSettings.userCode, set: { removeAfter } })
    .run()

/** Enough right answers in a row take a question out of the book. */
export function countRightAnswer(userCode: string, questionID: number) {
  // No row comes back when the question is not in the book, and then there is nothing to count.
  const [mistake] = increaseRightSince.all({ userCode, questionID })
  if (!mistake) return
  const removeAfter = removalSettingOf(userCode)
  // With a setting of 3, counts 1 and 2 keep the question and 3 removes it. Comparing with `>=`
  // also covers a setting lowered below the current count: the next right answer removes the
  // question.
  if (removeAfter && mistake.rightSince >= removeAfter) removeMistake(userCode, questionID)
}
