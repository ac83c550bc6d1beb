/*
 * Checks an examinee's options at the edges of an exam, and the texts for its length and its
 * summary.
 */
import { expect, it } from 'vitest'
import type { Exam } from '@contract/exams'
import { formatTotalTime } from './examDuration'
import { examineeAction } from './examineeAction'
import { examSummary } from './examShare'
import { isEndingSoon } from './examStatus'

/**
 * The exam crosses midnight, so its end falls on another day than its start.
 */
const room = { startTime: '2025-03-07 23:00:00', endTime: '2025-03-08 01:00:00', roomCode: '1234567890' }

// The last second counts in full: 01:00:00.900 still allows recording, 01:00:01 does not. A file
// state of 1 leads to the details even during the exam.
it.each([
  ['2025-03-07T22:59:59', '7', 0, '尚未开始考试'],
  ['2025-03-07T23:00:00', '7', 0, '进入考试云录制'],
  ['2025-03-08T01:00:00.900', '7', 0, '进入考试云录制'],
  ['2025-03-08T01:00:01', '7', 0, '查看考试信息'],
  ['2025-03-08T00:00:00', '7', 1, '查看考试信息'],
  ['2025-03-08T00:00:00', '8', 0, '您不是考试学生'],
])('at %s user %s with file state %i reads %s', (time, userCode, fileState, text) => {
  const exam = { ...room, studentList: [{ examinationUserCode: '7', fileState }] } as Exam
  expect(examineeAction(exam, userCode, new Date(time)).text).toBe(text)
})

it('names only the units that a length has', () => {
  expect([0, 45, 60, 779, 4320].map(formatTotalTime)).toEqual(['0分钟', '45分钟', '1小时', '12小时59分钟', '3天'])
})

// 00:29:59 leaves 30 minutes and one second, just too much.
it('ends soon in its last thirty minutes only', () => {
  const times = ['00:29:59', '00:30:00', '01:00:01']
  expect(times.map((time) => isEndingSoon(room, new Date(`2025-03-08T${time}`)))).toEqual([false, true, false])
})

it("a summary names the end's day only when it is another one", () => {
  expect(examSummary(room)).toBe('考试时间：2025-03-07 23:00-2025-03-08 01:00\n房间号：123 456 7890')
  expect(examSummary({ ...room, endTime: '2025-03-07 23:30:00' })).toMatch('23:00-23:30\n')
})
