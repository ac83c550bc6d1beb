/*
 * Keeps the searched keywords of each account, without repeats and limited in number.
 */
import { and, eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { searchHistory } from './tables'

const MAX_ENTRIES = 30

/** Oldest first. */
export const historyOf = (userCode: string) =>
  db
    .select()
    .from(searchHistory)
    .where(eq(searchHistory.userCode, userCode))
    .orderBy(searchHistory.id)
    .all()
    .map(({ keyword }) => keyword)

export const removeFromHistory = (userCode: string, keyword: string) =>
  db
    .delete(searchHistory)
    .where(and(eq(searchHistory.userCode, userCode), eq(searchHistory.keyword, keyword)))
    .run()

export function addToHistory(userCode: string, keyword: string) {
  // Removing the earlier row first lets a repeated keyword return as the newest.
  removeFromHistory(userCode, keyword)
  db.insert(searchHistory).values({ userCode, keyword }).run()
  // With 31 entries the slice holds just the oldest; with 30 or fewer it is empty.
  for (const oldest of historyOf(userCode).slice(0, -MAX_ENTRIES)) removeFromHistory(userCode, oldest)
}
