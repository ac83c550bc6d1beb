/*
 * Runs examAction with the real statusOf, so the cases cover the time limits as well as the choice
 * of button. They vary the time, the role, the type of message and the reader against one exam of
 * an hour.
 */
import { expect, it } from 'vitest'
import { statusOf } from '@/common/exams/examStatus'
import type { ExamOfMessage, SystemMessage } from '@contract/notices'
import { systemMessageTypes } from '@contract/notices/systemMessageTypes'
import { examAction } from './examAction'

const times = { startTime: '2026-12-26 14:00:00', endTime: '2026-12-26 15:00:00' }
/**
 * The only entry has recorded, so 'done' counts as finished, 'new' has no entry, and judges can
 * start grading.
 */
const exam = { ...times, studentList: [{ examinationUserCode: 'done', fileState: 1 }] } as ExamOfMessage

// The first two rows show that the exam is open from the very minute it starts. One role is the
// string '2', since roles may arrive as text.
it.each([
  ['13:59', 1, 'examStartsSoon', 'new', '等待考试开始', undefined],
  ['14:00', 1, 'examStartsSoon', 'new', '进入考试', 'enter'],
  ['14:30', 1, 'examStartsSoon', 'done', '等待考试结束', undefined],
  ['15:01', 1, 'examStartsSoon', 'done', '查看详情', 'result'],
  ['14:30', 1, 'examScored', 'done', '查看详情', 'result'],
  ['14:30', '2', 'examToScore', 'judge', '进入打分', 'grade'],
  ['14:30', 2, 'examNotRecorded', 'judge', '提醒考生', 'remind'],
  ['15:01', 2, 'examNotRecorded', 'judge', '进入打分', 'grade'],
] as const)(
  'at %s role %s with type %s (%s) is offered %s',
  (time, isCertifiedType, type, userCode, button, action) => {
    const status = statusOf(exam, new Date(`2026-12-26T${time}`))
    const messageType = systemMessageTypes[type].number
    const offered = examAction({ isCertifiedType, messageType } as SystemMessage, exam, status, userCode)
    expect([offered.button, offered.action]).toEqual([button, action])
  },
)

it('a judge waits while nobody has recorded', () => {
  // With an empty student list even a running exam offers the judge no action.
  const message = { isCertifiedType: 2, messageType: systemMessageTypes.judgeInvitation.number } as SystemMessage
  expect(examAction(message, { ...exam, studentList: [] }, 'ongoing', 'judge').button).toBe('等待考试结束')
})
