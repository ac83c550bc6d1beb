import { index, integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { ExamRole } from '@contract/exams'
import { userColumn } from '../../kernel/tables'

export const exams = sqliteTable('exams', {
  /** Random: shared links carry it, and nobody should find a room by counting. */
  id: integer().primaryKey(),
  creator: userColumn(),
  /** The creator's identity at that time. */
  certifiedType: text().notNull(),
  examinationName: text().notNull(),
  specialID: integer().notNull(),
  /** As the creator picked it, in local time. */
  startTime: text().notNull(),
  totalTime: integer().notNull(),
  endsAt: integer().notNull(),
  roomCode: text().notNull().unique(),
  /** The invitation card shows it to the creator, so it can't be hashed. */
  roomPassword: text().notNull().default(''),
  gradePattern: integer().notNull(),
})

export const examEntries = sqliteTable(
  'examEntries',
  {
    id: integer().primaryKey({ autoIncrement: true }),
    examId: integer()
      .notNull()
      .references(() => exams.id, { onDelete: 'cascade' }),
    userCode: userColumn(),
    role: text().$type<ExamRole>().notNull(),
    attemptsLeft: integer().notNull().default(3),
    /** What an examinee sends the video to. */
    uploadKey: text().notNull().default(''),
    /** The examinee began a recording while the exam ran, so a video may still arrive after the end. */
    hasBegun: integer({ mode: 'boolean' }).notNull().default(false),
    videoFile: text().notNull().default(''),
    videoStream: text().notNull().default(''),
    isHandedIn: integer({ mode: 'boolean' }).notNull().default(false),
    isShared: integer({ mode: 'boolean' }).notNull().default(false),
    /** The person has deleted the own record; the others still see the entry. */
    isHidden: integer({ mode: 'boolean' }).notNull().default(false),
  },
  (table) => [
    uniqueIndex('examEntries_person').on(table.examId, table.userCode),
    index('examEntries_user').on(table.userCode),
  ],
)

const byJudge = () => ({
  /** The examinee's. */
  entryId: integer()
    .notNull()
    .references(() => examEntries.id, { onDelete: 'cascade' }),
  judge: userColumn(),
})

export const examMarks = sqliteTable(
  'examMarks',
  { ...byJudge(), markType: integer().notNull(), score: integer().notNull(), createdAt: integer().notNull() },
  (table) => [primaryKey({ columns: [table.entryId, table.judge, table.markType] })],
)

export const examComments = sqliteTable('examComments', { ...byJudge(), comment: text().notNull() }, (table) => [
  primaryKey({ columns: [table.entryId, table.judge] }),
])

export type ExamRow = typeof exams.$inferSelect
export type EntryRow = typeof examEntries.$inferSelect
export type MarkRow = typeof examMarks.$inferSelect
