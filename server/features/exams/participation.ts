/*
 * Stores the exam unless a conflicting row exists, which then stays unchanged, and adds the user
 * as its participant.
 */
import type { ExamListItem } from '@contract/exams'
import { db } from '../../kernel/database'
import { examParticipants, exams } from './tables'

export function addExam(userCode: string, { isCertifiedType, ...exam }: ExamListItem) {
  db.insert(exams).values(exam).onConflictDoNothing().run()
  db.insert(examParticipants).values({ userCode, examId: exam.id, isCertifiedType }).run()
}
