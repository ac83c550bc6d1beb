import { index, integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { RemovalSetting } from '@contract/questions/mistakes'
import type { CollectionLevel } from '@contract/questions/records'
import { userColumn } from '../../kernel/tables'

/** What a student has done with one question. The questions themselves are code. */
const perQuestion = () => ({
  /** Grows with every row: the latest has the highest. */
  id: integer().primaryKey(),
  userCode: userColumn(),
  questionID: integer().notNull(),
  /** The question's plate, such as "1-3". */
  plate: text().notNull(),
  createdAt: integer().notNull(),
})

/** The latest answer to each question. */
export const answers = sqliteTable(
  'questionAnswers',
  {
    ...perQuestion(),
    /** The chosen letters, such as "AC". */
    chosen: text().notNull(),
    isRight: integer({ mode: 'boolean' }).notNull(),
  },
  (table) => [
    uniqueIndex('questionAnswers_question').on(table.userCode, table.questionID),
    index('questionAnswers_plate').on(table.userCode, table.plate),
  ],
)

/** The wrong-question book. */
export const mistakes = sqliteTable(
  'questionMistakes',
  {
    ...perQuestion(),
    chosen: text().notNull(),
    /** Right answers in a row since the wrong one. */
    rightSince: integer().notNull().default(0),
  },
  (table) => [
    uniqueIndex('questionMistakes_question').on(table.userCode, table.questionID),
    index('questionMistakes_plate').on(table.userCode, table.plate),
  ],
)

export const stars = sqliteTable(
  'questionStars',
  { ...perQuestion(), level: integer().$type<CollectionLevel>().notNull() },
  (table) => [
    uniqueIndex('questionStars_question').on(table.userCode, table.questionID),
    index('questionStars_plate').on(table.userCode, table.plate),
  ],
)

export const practiceSettings = sqliteTable('practiceSettings', {
  userCode: userColumn().primaryKey(),
  removeAfter: integer().$type<RemovalSetting>().notNull(),
})

/** The difficulty that special training has assigned, 1 to 5. */
export const trainingLevels = sqliteTable(
  'trainingLevels',
  { userCode: userColumn(), pointID: text().notNull(), level: integer().notNull() },
  (table) => [primaryKey({ columns: [table.userCode, table.pointID] })],
)

export const sungExercises = sqliteTable(
  'sungExercises',
  { userCode: userColumn(), exerciseID: integer().notNull(), isGood: integer({ mode: 'boolean' }).notNull() },
  (table) => [primaryKey({ columns: [table.userCode, table.exerciseID] })],
)

/** The uploads that have been counted, so that a retry counts nothing again. */
export const answerUploads = sqliteTable(
  'answerUploads',
  { userCode: userColumn(), uploadKey: text().notNull(), savedCount: integer().notNull() },
  (table) => [primaryKey({ columns: [table.userCode, table.uploadKey] })],
)

export const questionFeedback = sqliteTable(
  'questionFeedback',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    questionID: integer().notNull(),
    content: text().notNull(),
    chosen: text().notNull(),
    createdAt: integer().notNull(),
  },
  (table) => [index('questionFeedback_question').on(table.questionID)],
)
