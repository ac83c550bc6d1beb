/*
 * Sends exam notices and schedules the reminders that lead up to an exam's end. A reminder is a
 * job that knows just the exam's id: when it runs, it looks up the exam and its readers afresh, so
 * those who have handed in meanwhile are left out. The examinees concerned are stored with the
 * notice as it is sent.
 */
import type { SystemMessageType } from '@contract/notices/systemMessageTypes'
import { MINUTE, now } from '../../kernel/clock'
import { defineJob } from '../../kernel/jobs'
import { sendSystemMessage } from '../notices/systemMessages'
import { entriesOf, EXAMINEE, findExam, JUDGE } from './entries'
import type { EntryRow, ExamRow } from './tables'

export const examineesWithoutVideo = (examId: number) =>
  entriesOf(examId, EXAMINEE).filter(({ isHandedIn }) => !isHandedIn)

/** Whom the judges are told about. */
const subjects: Partial<Record<SystemMessageType, (examId: number) => EntryRow[]>> = {
  judgeInvitation: (examId) => entriesOf(examId, EXAMINEE),
  examToScore: (examId) => entriesOf(examId, EXAMINEE).filter(({ isHandedIn }) => isHandedIn),
  examNotRecorded: examineesWithoutVideo,
  examEndsSoon: examineesWithoutVideo,
}

/**
 * A type without an entry in subjects, such as examInvitation, gives undefined for examinees.
 */
export const noticeDetails = (type: SystemMessageType, examId: number) => ({
  examinees: subjects[type]?.(examId).map(({ userCode }) => userCode),
})

export function notifyEntries(entries: EntryRow[], type: SystemMessageType) {
  if (!entries.length) return
  // All entries must be of one exam, as the first one's id serves for all.
  const { examId } = entries[0]!
  const details = noticeDetails(type, examId)
  for (const { userCode } of entries) sendSystemMessage(userCode, type, details, { examId })
}

/**
 * Once everybody has handed in, the judges aren't bothered either.
 */
function withoutVideoAndJudges(examId: number) {
  const examinees = examineesWithoutVideo(examId)
  return examinees.length ? [...examinees, ...entriesOf(examId, JUDGE)] : []
}

/** Yields how to schedule it. A reminder is dropped when its time has passed, or the whole exam has. */
function defineReminder(type: SystemMessageType, readersOf: (examId: number) => EntryRow[]) {
  const schedule = defineJob(`exam:${type}`, (subject) => {
    const exam = findExam(Number(subject))
    if (exam && exam.endsAt > now()) notifyEntries(readersOf(exam.id), type)
  })
  return (exam: ExamRow, minutesBeforeEnd: number) => {
    const dueAt = exam.endsAt - minutesBeforeEnd * MINUTE
    if (dueAt > now()) schedule(exam.id, dueAt)
  }
}

const startsSoon = defineReminder('examStartsSoon', examineesWithoutVideo)
const notRecorded = defineReminder('examNotRecorded', withoutVideoAndJudges)
const endsSoon = defineReminder('examEndsSoon', withoutVideoAndJudges)

export function scheduleReminders(exam: ExamRow) {
  // Counted from the end: with 60 minutes, 80 before the end is 20 before the start.
  startsSoon(exam, exam.totalTime + 20)
  // In an exam of 30 minutes or less this would be due at the start or earlier.
  if (exam.totalTime > 30) notRecorded(exam, 30)
  if (exam.totalTime > 10) endsSoon(exam, 10)
}
