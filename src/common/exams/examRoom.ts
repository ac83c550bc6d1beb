/*
 * Small pure helpers that read an exam: its grade pattern, its display names, its people and their
 * marks. They keep no state and change none of the lists they are given.
 */
import type { Exam, ExamDetail, ExamEntry, InviteCandidate } from '@contract/exams'
import { Identity } from '@contract/identities'

export const STANDARD_MODE = 2

export const gradePatterns = [
  { value: 1, name: '简约模式', help: '仅需打一个总分，满分100分' },
  { value: STANDARD_MODE, name: '标准模式', help: '打分分为能力得分、技术得分、情绪得分，满分100分' },
]

/**
 * The comparison becomes index 0 or 1, so a pattern other than 2 gets the first name.
 */
export const gradePatternName = (gradePattern: number) => gradePatterns[Number(gradePattern === STANDARD_MODE)]!.name

export const examTypeText = (exam: Pick<Exam, 'bigcategoryIDName' | 'specialIDName'>) =>
  [exam.bigcategoryIDName, exam.specialIDName].filter(Boolean).join('>')

export const isStudentRoom = (exam: Exam) => String(exam.certifiedType) === Identity.student

export const entryName = (entry: ExamEntry) => entry.examinationNickName || entry.examinationUserCode

export const candidateName = (candidate: InviteCandidate) => candidate.nickName || candidate.auserCode

/**
 * Both codes become strings, so 7 and '7' are the same person.
 */
export const includesCandidate = (list: InviteCandidate[], { auserCode }: Pick<InviteCandidate, 'auserCode'>) =>
  list.some((other) => String(other.auserCode) === String(auserCode))

/**
 * Only the entry's code is converted, so `userCode` must be a string already.
 */
export const findEntry = (entries: ExamEntry[], userCode: string) =>
  entries.find(({ examinationUserCode }) => String(examinationUserCode) === userCode)

/**
 * Flattened first, so one judge's marks are gathered from all the lists.
 */
export const marksOfJudge = (detail: ExamDetail, judge: string) =>
  detail.artExaminationUserMarkLists.flat().filter(({ markUserCode }) => markUserCode === judge)

/** A judge whose submission failed half-way has not scored yet, and may complete the set. */
export const hasScored = (detail: ExamDetail, judge: string) =>
  marksOfJudge(detail, judge).length >= (detail.gradePattern === STANDARD_MODE ? 4 : 1)
