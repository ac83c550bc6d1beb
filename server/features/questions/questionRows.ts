/*
 * Holds what the tables of answers, mistakes and stars have in common, so that their queries agree
 * on column names and keys. `rowPlaceholders` and the two conditions go into prepared statements,
 * and `rowValues` supplies matching values when a row is written. Rows store only a question's id;
 * `withQuestions` adds the question itself from the bank after reading.
 */
import { and, eq, sql } from 'drizzle-orm'
import { questionOf, type BankQuestion, type Plate } from './bank'
import type { answers, mistakes, stars } from './tables'

type QuestionTable = typeof answers | typeof mistakes | typeof stars

export interface PointFilter extends Plate {
  knowledgePointID?: string
}

/** Placeholders of the columns that answers, mistakes and stars share; `rowValues` fills them. */
export const rowPlaceholders = {
  userCode: sql.placeholder('userCode'),
  questionID: sql.placeholder('questionID'),
  plate: sql.placeholder('plate'),
  createdAt: sql.placeholder('createdAt'),
}

/**
 * Category 1 and section 3 give "1-3". Rows are stored and looked up by this text, so a changed
 * format would no longer find existing rows.
 */
export const plateKey = ({ bigCategoryID, sectionID }: Plate) => `${bigCategoryID}-${sectionID}`

export const rowValues = (userCode: string, question: BankQuestion, createdAt: number) => ({
  userCode,
  questionID: question.id,
  plate: plateKey(question),
  createdAt,
})

/**
 * The condition holds placeholders, so a statement built with it needs `userCode` and `questionID`
 * on each run.
 */
export const ofUserAndQuestion = (table: QuestionTable) =>
  and(eq(table.userCode, rowPlaceholders.userCode), eq(table.questionID, rowPlaceholders.questionID))

export const ofUserAndPlate = (table: QuestionTable) =>
  and(eq(table.userCode, rowPlaceholders.userCode), eq(table.plate, rowPlaceholders.plate))

/**
 * A missing or empty point id means no restriction.
 */
export const isOfPoint = (question: BankQuestion, pointID?: string) => !pointID || question.point.id === pointID

/** Joins rows with their questions and keeps those of the knowledge point, if one is named. */
export const withQuestions = <Row extends { questionID: number }>(rows: Row[], pointID?: string) =>
  rows.flatMap((row) => {
    // Rows whose question is not in the bank are dropped silently. The question is attached to the
    // row object itself, so the caller's rows change too.
    const question = questionOf(row.questionID)
    return question && isOfPoint(question, pointID) ? [Object.assign(row, { question })] : []
  })
