import { integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const exams = sqliteTable('exams', {
  id: integer().primaryKey(),
  examinationName: text().notNull(),
  startTime: text().notNull(),
  endTime: text().notNull(),
  roomCode: text().notNull(),
})

export const examParticipants = sqliteTable(
  'examParticipants',
  {
    userCode: userColumn(),
    examId: integer()
      .notNull()
      .references(() => exams.id),
    /** "1" examinee, "2" judge. */
    isCertifiedType: text().notNull(),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.examId] })],
)
