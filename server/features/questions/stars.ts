/*
 * Stores and reads the stars that users put on questions, at most one row per user and question.
 * The statements are prepared once when the module loads and filled through placeholders. Lists
 * and counts go through `visibleStars`, which joins rows to questions and drops unreadable ones,
 * so a count agrees with what the user can see.
 */
import { desc, eq, sql } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { readableBy } from './access'
import type { BankQuestion } from './bank'
import {
  ofUserAndPlate,
  ofUserAndQuestion,
  plateKey,
  rowPlaceholders,
  rowValues,
  withQuestions,
  type PointFilter,
} from './questionRows'
import { stars } from './tables'

const selectStars = () =>
  db.select({ questionID: stars.questionID, level: stars.level, createdAt: stars.createdAt }).from(stars)
const selectOfUser = selectStars().where(eq(stars.userCode, rowPlaceholders.userCode)).prepare()
const selectOfPlate = selectStars().where(ofUserAndPlate(stars)).orderBy(desc(stars.id)).prepare()
const selectOne = selectStars().where(ofUserAndQuestion(stars)).prepare()
const deleteOne = db.delete(stars).where(ofUserAndQuestion(stars)).prepare()
/**
 * On a conflict only the level changes. The row keeps its id and `createdAt`, so raising a star
 * from 1 to 2 does not move it to the front of the list, which is ordered by id.
 */
const upsertOne = db
  .insert(stars)
  .values({ ...rowPlaceholders, level: sql.placeholder('level') })
  .onConflictDoUpdate({ target: [stars.userCode, stars.questionID], set: { level: sql`excluded.level` } })
  .prepare()

/** Who has left a school no longer sees the stars on its questions. */
function visibleStars(userCode: string, rows: ReturnType<typeof selectOfUser.all>, pointID?: string) {
  const isReadable = readableBy(userCode)
  return withQuestions(rows, pointID).filter(({ question }) => isReadable(question))
}

/** The latest first. */
export const starsOf = (userCode: string, filter: PointFilter) =>
  visibleStars(userCode, selectOfPlate.all({ userCode, plate: plateKey(filter) }), filter.knowledgePointID)

/** Over all plates. */
export const starCount = (userCode: string) => visibleStars(userCode, selectOfUser.all({ userCode })).length

/**
 * 0 stands for no star, the same value that removes one in `saveStar`.
 */
export const starLevel = (userCode: string, questionID: number) => selectOne.get({ userCode, questionID })?.level ?? 0

/** Level 0 removes the star. */
export function saveStar(userCode: string, question: BankQuestion, level: number, time = now()) {
  const statement = level ? upsertOne : deleteOne
  statement.run({ ...rowValues(userCode, question, time), level })
}
