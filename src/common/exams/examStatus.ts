/*
 * Derives where an exam stands from its times, and from that how an examinee did. The moment is
 * passed in, so the same input gives the same answer.
 */
import { dayjs } from '@/utils/timeUtils'
import type { ExamEntry } from '@contract/exams'

export type ExamStatus = 'waiting' | 'ongoing' | 'ended'

export interface ExamWindow {
  startTime: string
  endTime: string
}

/** The seconds of the start and of the end both belong to the exam. */
export function statusOf({ startTime, endTime }: ExamWindow, now: Date): ExamStatus {
  if (!startTime || dayjs(startTime).isAfter(now)) return 'waiting'
  // Compared by whole seconds, so an end at 01:00:00 is not yet over at 01:00:00.900. Without an
  // end the exam stays ongoing.
  return endTime && dayjs(endTime).isBefore(now, 'second') ? 'ended' : 'ongoing'
}

export const isEndingSoon = (exam: ExamWindow, now: Date) =>
  statusOf(exam, now) !== 'ended' && dayjs(exam.endTime).diff(now, 'minute', true) <= 30

export type ExamineeState = 'absent' | 'unscored' | 'scored'

export function examineeStateOf(exam: ExamWindow, entry: ExamEntry, now: Date): ExamineeState {
  if (statusOf(exam, now) === 'ended' && entry.fileState === 0) return 'absent'
  return entry.count === '0' ? 'unscored' : 'scored'
}
