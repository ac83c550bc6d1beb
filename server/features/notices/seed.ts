import type { ExamOfMessage, MessageDetails } from '@contract/notices'
import { iconOf } from '../../kernel/accounts'
import { DAY, HOUR, localTime, MINUTE, now, startOfDay } from '../../kernel/clock'
import { otherStudents, PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'
import { sendSystemMessage, type SystemMessageType } from './systemMessages'

type Notice = [type: keyof typeof SystemMessageType, age: number, details?: MessageDetails]

/** Older ones have been read. */
const UNREAD_AGE = DAY + HOUR

const examinee = (userCode: string, nickName: string, fileState: number) => ({
  examinationUserCode: userCode,
  examinationNickName: nickName,
  nickName,
  studentIcon: iconOf(userCode),
  fileState,
  studentMarkSum: fileState ? 88.5 : -1,
})

/** `days` count from today. */
const exam = (id: number, examinationName: string, days: number): ExamOfMessage => ({
  id,
  examinationName,
  nickName: '林老师',
  userIcon: iconOf(TEACHER),
  roomCode: '318204775',
  startTime: localTime(startOfDay() + days * DAY + 14 * HOUR),
  endTime: localTime(startOfDay() + days * DAY + 15.5 * HOUR),
  totalTime: 90,
  bigcategoryIDName: '音乐',
  specialIDName: '声乐',
  studentList: [{ userCode: STUDENT, nickname: '晓棠' }, ...otherStudents.slice(0, 6)].map(({ userCode, nickname }) =>
    examinee(userCode, nickname, Number(days < 0)),
  ),
  artExaminationUserTeacherLists: [examinee(TEACHER, '林老师', 0)],
})

const welcome = (ordinal: number): Notice => ['welcome', 120 * DAY, { messageContent: String(ordinal) }]

function noticesByUser(): Record<string, Notice[]> {
  const [coming, past] = [exam(2101, '声乐期末模拟考', 3), exam(2094, '视唱练耳月考', -4)]
  const asJudge = { isCertifiedType: 2, artExamination: { ...past, certifiedType: 1001 } }
  const forSchools: Notice[] = [
    ['accountExpires', 2 * HOUR, { remindTime: 15 }],
    ['storageLow', 2 * DAY],
  ]
  const couseInfo = {
    title: '钢琴即兴伴奏入门',
    bigcategoryIDName: '音乐',
    specialIDName: '钢琴',
    introduce: '四个和弦弹唱一首歌',
    label: '即兴伴奏',
    isPublish: 3,
  }
  return {
    [STUDENT]: [
      ['examStartsSoon', 12 * MINUTE, { artExamination: coming }],
      ['signInReminder', DAY],
      ['examInvitation', 2 * DAY, { artExamination: coming }],
      ['examScored', 3 * DAY, { artExamination: past }],
      ['examEndsSoon', 4 * DAY, { artExamination: past }],
      ['examNotRecorded', 4 * DAY + HOUR, { artExamination: past }],
      ['likeReminder', 5 * DAY],
      ['commentReminder', 6 * DAY],
      ['followReminder', 8 * DAY],
      ['profileChanged', 9 * DAY],
      ['voucher', 15 * DAY],
      ['exchangeCode', 20 * DAY, { valve: 'TOLVAR2026' }],
      ['inviteCodeBound', 30 * DAY, { messageContent: '您已成功绑定苏念的邀请码。' }],
      welcome(1024),
    ],
    [TEACHER]: [
      ['examToScore', 35 * MINUTE, asJudge],
      ['videoApproved', DAY],
      ['lessonRequest', 2 * DAY],
      ['videoRefused', 5 * DAY, { messageContent: '画面过暗，看不清手型', couseInfo }],
      ['judgeInvitation', 6 * DAY, asJudge],
      ['activityApproved', 8 * DAY],
      ['activityRefused', 10 * DAY],
      ['withdrawalApproved', 14 * DAY],
      ['withdrawalRefused', 16 * DAY],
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
    for (const [type, age, details] of notices) {
      sendSystemMessage(userCode, type, details, { createdAt: now() - age, isRead: age > UNREAD_AGE })
    }
  }
}
