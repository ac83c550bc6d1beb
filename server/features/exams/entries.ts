/*
 * Finds exams and entries and answers the questions of permission that rest on them: who is an
 * examinee, who is a judge and who may see a result. The `find` functions return undefined when
 * there is nothing, while the `require` functions refuse with a message and otherwise return the
 * row.
 */
import { and, eq } from 'drizzle-orm'
import type { ExamRole } from '@contract/exams'
import { Identity } from '@contract/identities'
import type { Account } from '../../kernel/accounts'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { examEntries, exams, type EntryRow, type ExamRow } from './tables'

export const EXAMINEE = '1'
export const JUDGE = '2'

export const findExam = (id: number) => db.select().from(exams).where(eq(exams.id, id)).get()

export const EXAM_DELETED = '考试已被创建者删除'

export const requireExam = (id: number) => findExam(id) ?? refuse(EXAM_DELETED, 202)

/**
 * Expects at most one entry per person and exam; its single `role` is why nobody is both judge and
 * examinee.
 */
export const findEntry = (examId: number, userCode: string) =>
  db
    .select()
    .from(examEntries)
    .where(and(eq(examEntries.examId, examId), eq(examEntries.userCode, userCode)))
    .get()

/** Entries go with their exam, so whoever has none may have missed its deletion. */
function requireEntry(examId: number, userCode: string, role: ExamRole, otherwise: string) {
  const entry = findEntry(examId, userCode)
  // An entry with the other role is refused just like none at all. The exam is looked up only
  // then, to choose the message.
  return entry?.role === role ? entry : refuse(findExam(examId) ? otherwise : EXAM_DELETED, 202)
}

export const requireExaminee = (examId: number, userCode: string, otherwise = '该考生不在本场考试中') =>
  requireEntry(examId, userCode, EXAMINEE, otherwise)

export const requireJudge = (examId: number, userCode: string, otherwise: string) =>
  requireEntry(examId, userCode, JUDGE, otherwise)

export const entriesOf = (examId: number, role: ExamRole) =>
  db
    .select()
    .from(examEntries)
    .where(and(eq(examEntries.examId, examId), eq(examEntries.role, role)))
    .orderBy(examEntries.id)
    .all()

/**
 * Writes only the columns in `changes` and checks no rights, which is up to the caller.
 */
export const updateEntry = ({ id }: EntryRow, changes: Partial<EntryRow>) =>
  db.update(examEntries).set(changes).where(eq(examEntries.id, id)).run()

export const isJudge = (examId: number, userCode: string) => findEntry(examId, userCode)?.role === JUDGE

/** A student's room has no invited judges: any teacher who gets its link or code may become one. */
export const isOpenToJudge = (exam: ExamRow, user: Account) =>
  exam.certifiedType === Identity.student && user.identity === Identity.teacher

/** Whose video and marks the reader may see. */
export function resultAccess(exam: ExamRow, reader: Account) {
  // Settled once per reader, so the returned function can test many entries without another query.
  const seesAll = isJudge(exam.id, reader.userCode) || isOpenToJudge(exam, reader)
  return (entry: EntryRow) => seesAll || entry.userCode === reader.userCode || entry.isShared
}
