/*
 * Deletes the user's rows from seven practice tables, one statement per table; rows in
 * `questionFeedback` are not touched.
 */
import { eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { answers, answerUploads, mistakes, practiceSettings, stars, sungExercises, trainingLevels } from './tables'

export function removePracticeRecords(userCode: string) {
  for (const table of [answers, answerUploads, mistakes, practiceSettings, stars, sungExercises, trainingLevels])
    db.delete(table).where(eq(table.userCode, userCode)).run()
}
