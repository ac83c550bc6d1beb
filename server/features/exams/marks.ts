import { eq, getTableColumns } from 'drizzle-orm'
import type { MarkCategory } from '@contract/exams'
import { db } from '../../kernel/database'
import { examEntries, examMarks, type EntryRow, type ExamRow, type MarkRow } from './tables'

const category = (id: number, markName: string, children: MarkCategory[] = []) => ({ id, markName, children })

const total = category(1, '综合得分')
const standard = category(
  2,
  '标准得分',
  ['能力得分', '技术得分', '情绪得分', '作品得分'].map((name, place) => category(3 + place, name)),
)

export const markCategories = [total, standard]

/** The types of mark that make a judge's complete set. */
export const markTypesOf = ({ gradePattern }: Pick<ExamRow, 'gradePattern'>) =>
  (gradePattern === 2 ? standard.children : [total]).map(({ id }) => id)

export const marksOf = (examId: number) =>
  db
    .select(getTableColumns(examMarks))
    .from(examMarks)
    .innerJoin(examEntries, eq(examEntries.id, examMarks.entryId))
    .where(eq(examEntries.examId, examId))
    .orderBy(examMarks.markType)
    .all()

/** One examinee's marks, in one list for each judge. */
export function marksByJudge(marks: MarkRow[], entryId: number) {
  const own = marks.filter((mark) => mark.entryId === entryId)
  return [...new Set(own.map(({ judge }) => judge))].map((judge) => own.filter((mark) => mark.judge === judge))
}

export function markSetsOf({ id }: EntryRow) {
  const own = db.select().from(examMarks).where(eq(examMarks.entryId, id)).orderBy(examMarks.markType).all()
  return marksByJudge(own, id)
}

/** Only complete sets count. They are of one size, so the average of all marks is that of the judges' averages. */
export function resultOf(exam: ExamRow, sets: MarkRow[][]) {
  const complete = sets.filter((set) => set.length === markTypesOf(exam).length)
  const scores = complete.flat().map(({ score }) => score)
  const sum = scores.reduce((all, score) => all + score, 0)
  return {
    count: String(complete.length),
    studentMarkSum: scores.length ? Math.round((100 * sum) / scores.length) / 100 : -1,
  }
}
