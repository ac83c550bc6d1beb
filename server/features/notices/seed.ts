/*
 * Gives the demo accounts system messages dated back from the current time. noticesByUser lists
 * message types and ages under each user code; seed walks that table, turns an age into a creation
 * time and a read flag, and hands the result to sendSystemMessage. Messages about an exam get
 * their text details from noticeDetails, so the demo exams must exist before seed runs.
 */
import type { SystemMessageType } from '@contract/notices/systemMessageTypes'
import { DAY, HOUR, MINUTE, now } from '../../kernel/clock'
import { PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'
import { DemoExam } from '../exams/demoExams'
import { findExam } from '../exams/entries'
import { noticeDetails } from '../exams/reminders'
import { sendSystemMessage } from './systemMessages'
import type { StoredDetails } from './tables'

/**
 * A larger age means an older message. The examId travels with the details here but is split off
 * in seed, because it has a column of its own.
 */
type Notice = [type: SystemMessageType, age: number, details?: StoredDetails & { examId?: number }]

/** Older ones have been read. */
const UNREAD_AGE = DAY + HOUR

const welcome = (ordinal: number): Notice => ['welcome', 120 * DAY, { messageContent: String(ordinal) }]

function noticesByUser(): Record<string, Notice[]> {
  const [coming, past] = [{ examId: DemoExam.coming }, { examId: DemoExam.scored }]
  const { endsAt, totalTime } = findExam(DemoExam.scored)!
  // Adding to this age places a message before the exam's end and subtracting places it after:
  // plus 10 minutes gives a creation time of endsAt minus 10 minutes, minus an hour gives endsAt
  // plus an hour.
  const sincePastEnd = now() - endsAt
  const forSchools: Notice[] = [
    ['accountExpires', 2 * HOUR, { remindTime: 15 }],
    ['storageLow', 2 * DAY],
  ]
  const couseInfo = {
    title: '十分钟学会弹唱',
    bigcategoryIDName: '音乐',
    specialIDName: '钢琴',
    introduce: '四个和弦弹唱一首歌',
    label: '即兴伴奏',
    isPublish: 3,
  }
  return {
    [STUDENT]: [
      ['examInvitation', 12 * MINUTE, coming],
      ['signInReminder', DAY],
      ['examScored', sincePastEnd - HOUR, past],
      ['examEndsSoon', sincePastEnd + 10 * MINUTE, past],
      ['examNotRecorded', sincePastEnd + 30 * MINUTE, past],
      ['examStartsSoon', sincePastEnd + (totalTime + 20) * MINUTE, past],
      ['likeReminder', 5 * DAY],
      ['commentReminder', 6 * DAY],
      ['followReminder', 8 * DAY],
      ['profileChanged', 9 * DAY],
      ['voucher', 15 * DAY],
      ['exchangeCode', 20 * DAY, { valve: 'TOLVAR2026' }],
      welcome(1024),
    ],
    [TEACHER]: [
      ['examToScore', 35 * MINUTE, { examId: DemoExam.running }],
      ['videoApproved', DAY],
      ['lessonRequest', 2 * DAY],
      ['videoRefused', 5 * DAY, { messageContent: '画面过暗，看不清手型', couseInfo }],
      ['judgeInvitation', 6 * DAY, past],
      ['activityApproved', 8 * DAY],
      ['activityRefused', 10 * DAY],
      ['withdrawalApproved', 14 * DAY],
      ['withdrawalRefused', 16 * DAY],
      ['inviteCodeBound', 30 * DAY, { messageContent: '您已成功绑定苏念的邀请码。' }],
      ['teacherApproved', 100 * DAY],
      ['teacherRefused', 104 * DAY, { messageContent: '证书照片不清晰' }],
      ['teacherApplied', 106 * DAY],
      welcome(86),
    ],
    [PRINCIPAL]: [...forSchools, welcome(12)],
    [SCHOOL_TEACHER]: [...forSchools, welcome(37)],
  }
}

export default function seed() {
  for (const [userCode, notices] of Object.entries(noticesByUser())) {
    for (const [type, age, { examId, ...details } = {}] of notices) {
      // Spread last, the exam's details win over listed ones of the same name.
      const content = examId ? { ...details, ...noticeDetails(type, examId) } : details
      // The comparison is strict, so a message aged exactly 25 hours is still unread.
      sendSystemMessage(userCode, type, content, { createdAt: now() - age, isRead: age > UNREAD_AGE, examId })
    }
  }
}
