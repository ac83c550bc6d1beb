import { and, eq } from 'drizzle-orm'
import type { MessageDetails } from '@contract/notices'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { systemMessages } from './tables'

export const EXAM_GROUP = 2
const ROOT_GROUP = 1

export const SystemMessageType = {
  examInvitation: 7,
  examStartsSoon: 9,
  examEndsSoon: 10,
  examScored: 11,
  examToScore: 12,
  judgeInvitation: 13,
  examNotRecorded: 14,
  accountExpires: 15,
  storageLow: 16,
  profileChanged: 17,
  welcome: 18,
  teacherApplied: 19,
  teacherApproved: 20,
  teacherRefused: 22,
  videoApproved: 24,
  videoRefused: 25,
  lessonRequest: 26,
  likeReminder: 28,
  commentReminder: 30,
  followReminder: 31,
  signInReminder: 32,
  inviteCodeBound: 33,
  voucher: 34,
  exchangeCode: 35,
  activityApproved: 37,
  activityRefused: 38,
  withdrawalApproved: 39,
  withdrawalRefused: 40,
}

const groups: Record<number, number[]> = {
  [EXAM_GROUP]: [7, 9, 10, 11, 12, 13, 14],
  3: [15, 16],
  4: [17, 18, 39, 40],
  6: [19, 20, 22, 24, 25, 26],
  36: [37, 38],
}

const groupOf = (type: number) =>
  Number(Object.keys(groups).find((group) => groups[Number(group)]!.includes(type)) ?? ROOT_GROUP)

export function sendSystemMessage(
  userCode: string,
  type: keyof typeof SystemMessageType,
  details: MessageDetails = {},
  { createdAt = now(), isRead = false, examId }: { createdAt?: number; isRead?: boolean; examId?: number } = {},
) {
  const messageType = SystemMessageType[type]
  db.insert(systemMessages)
    .values({ userCode, messageType, bigMessageType: groupOf(messageType), details, createdAt, isRead, examId })
    .run()
}

/** Everybody's, or one reader's. */
export function deleteExamMessages(examId: number, reader?: string) {
  const ofReader = reader ? eq(systemMessages.userCode, reader) : undefined
  db.delete(systemMessages)
    .where(and(eq(systemMessages.examId, examId), ofReader))
    .run()
}
