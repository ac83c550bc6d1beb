import type { Exam } from '@contract/exams'
import { findEntry } from './examRoom'
import { statusOf } from './examStatus'

/** The way on for an examinee; no `step` while there is none. */
export function examineeAction(exam: Exam, userCode: string, now: Date): { text: string; step?: 'record' | 'result' } {
  const entry = findEntry(exam.studentList, userCode)
  const status = statusOf(exam, now)
  if (!entry) return { text: '您不是考试学生' }
  if (status === 'waiting') return { text: '尚未开始考试' }
  return status === 'ongoing' && entry.fileState === 0
    ? { text: '进入考试云录制', step: 'record' }
    : { text: '查看考试信息', step: 'result' }
}
