import { sql } from 'drizzle-orm'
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
  type PointFilter,
} from './questionRows'
import { answers } from './tables'

/** As one row: a row for each answer would cost as much as the rest of the request. */
const selectOfPlate = db
  .select({
    list: sql<string>`json_group_array(json_array(${answers.id}, ${answers.questionID}, ${answers.chosen}, ${answers.isRight}))`,
  })
  .from(answers)
  .where(ofUserAndPlate(answers))
  .prepare()
const selectOne = db
  .select({ chosen: answers.chosen, isRight: answers.isRight })
  .from(answers)
  .where(ofUserAndQuestion(answers))
  .prepare()
const deleteOne = db.delete(answers).where(ofUserAndQuestion(answers)).prepare()
const insertOne = db
  .insert(answers)
  .values({ ...rowPlaceholders, chosen: sql.placeholder('chosen'), isRight: sql.placeholder('isRight') })
  .prepare()

export const answerTo = (userCode: string, questionID: number) => selectOne.get({ userCode, questionID })

function answersOnPlate(userCode: string, plate: Plate) {
  const { list } = selectOfPlate.get({ userCode, plate: plateKey(plate) })!
  return JSON.parse(list) as [id: number, questionID: number, chosen: string, isRight: 0 | 1][]
}

/** The latest first. */
export const answersOf = (userCode: string, bank: BankName, filter: PointFilter) =>
  answersOnPlate(userCode, filter)
    .filter(([, questionID]) => {
      const question = questionOf(questionID)
      return question?.bank === bank && isOfPoint(question, filter.knowledgePointID)
    })
    .sort(([id], [otherId]) => otherId - id)
    .map(([, questionID, chosen, isRight]) => ({ question: questionOf(questionID)!, chosen, isRight: isRight === 1 }))

export const answeredIds = (userCode: string, plate: Plate) =>
  new Set(answersOnPlate(userCode, plate).map(([, questionID]) => questionID))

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
