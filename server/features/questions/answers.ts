import { desc, sql } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { letters, questionOf, type BankName, type BankQuestion, type Plate } from './bank'
import { countRightAnswer, saveMistake } from './mistakes'
import {
  isOfPoint,
  ofUserAndPlate,
  ofUserAndQuestion,
  plateKey,
  rowPlaceholders,
  rowValues,
  withQuestions,
  type PointFilter,
} from './questionRows'
import { answers } from './tables'

const columns = { questionID: answers.questionID, chosen: answers.chosen, isRight: answers.isRight }
const selectOfPlate = db
  .select(columns)
  .from(answers)
  .where(ofUserAndPlate(answers))
  .orderBy(desc(answers.id))
  .prepare()
/** As one row: a row for each answer would cost as much as the rest of the request. */
const selectResults = db
  .select({ results: sql<string>`json_group_array(json_array(${answers.questionID}, ${answers.isRight}))` })
  .from(answers)
  .where(ofUserAndPlate(answers))
  .prepare()
const selectOne = db.select(columns).from(answers).where(ofUserAndQuestion(answers)).prepare()
const deleteOne = db.delete(answers).where(ofUserAndQuestion(answers)).prepare()
const insertOne = db
  .insert(answers)
  .values({ ...rowPlaceholders, chosen: sql.placeholder('chosen'), isRight: sql.placeholder('isRight') })
  .prepare()

export const answerTo = (userCode: string, questionID: number) => selectOne.get({ userCode, questionID })

/** The latest first. */
export const answersOf = (userCode: string, bank: BankName, filter: PointFilter) =>
  withQuestions(selectOfPlate.all({ userCode, plate: plateKey(filter) }), filter.knowledgePointID).filter(
    ({ question }) => question.bank === bank,
  )

export function countAnswers(userCode: string, bank: BankName, filter: PointFilter) {
  const results: [number, 0 | 1][] = JSON.parse(selectResults.get({ userCode, plate: plateKey(filter) })!.results)
  const counted = results.filter(([id]) => {
    const question = questionOf(id)
    return question?.bank === bank && isOfPoint(question, filter.knowledgePointID)
  })
  return { totalRecords: counted.length, errorRecords: counted.filter(([, isRight]) => !isRight).length }
}

export const answeredIds = (userCode: string, plate: Plate) =>
  new Set(selectOfPlate.all({ userCode, plate: plateKey(plate) }).map(({ questionID }) => questionID))

/** Saves the chosen letters and updates the wrong-question book. False if none was chosen, as after only listening. */
export function saveAnswer(userCode: string, question: BankQuestion, selection: string, time = now()) {
  const chosen = [...letters].filter((letter) => selection.includes(letter))
  if (!chosen.length) return false
  // A part of the right options counts as right, as on the score card.
  const isRight = chosen.every((letter) => question.answer.includes(letter))
  const row = { ...rowValues(userCode, question, time), chosen: chosen.join('') }
  deleteOne.run(row)
  insertOne.run({ ...row, isRight })
  if (isRight) countRightAnswer(userCode, question.id)
  else saveMistake(row)
  return true
}
