/** A reader's system messages come in groups, each marked read as a whole. */
export const messageGroups = { root: 1, exam: 2, schoolService: 3, system: 4, creator: 6, activity: 36 } as const

export type MessageGroup = keyof typeof messageGroups

/**
 * Every type of system message. Its `number` stands for it in replies and in the database.
 * A type that is named like a group is about the group as a whole.
 */
export const systemMessageTypes = {
  root: { number: 1, group: 'root' },
  exam: { number: 2, group: 'root' },
  schoolService: { number: 3, group: 'root' },
  system: { number: 4, group: 'root' },
  creator: { number: 6, group: 'root' },
  examInvitation: { number: 7, group: 'exam' },
  examStartsSoon: { number: 9, group: 'exam' },
  examEndsSoon: { number: 10, group: 'exam' },
  examScored: { number: 11, group: 'exam' },
  examToScore: { number: 12, group: 'exam' },
  judgeInvitation: { number: 13, group: 'exam' },
  examNotRecorded: { number: 14, group: 'exam' },
  accountExpires: { number: 15, group: 'schoolService' },
  storageLow: { number: 16, group: 'schoolService' },
  profileChanged: { number: 17, group: 'system' },
  welcome: { number: 18, group: 'system' },
  teacherApplied: { number: 19, group: 'creator' },
  teacherApproved: { number: 20, group: 'creator' },
  teacherRefused: { number: 22, group: 'creator' },
  videoApproved: { number: 24, group: 'creator' },
  videoRefused: { number: 25, group: 'creator' },
  lessonRequest: { number: 26, group: 'creator' },
  likeReminder: { number: 28, group: 'root' },
  commentReminder: { number: 30, group: 'root' },
  followReminder: { number: 31, group: 'root' },
  signInReminder: { number: 32, group: 'root' },
  inviteCodeBound: { number: 33, group: 'root' },
  voucher: { number: 34, group: 'root' },
  exchangeCode: { number: 35, group: 'root' },
  activityApproved: { number: 37, group: 'activity' },
  activityRefused: { number: 38, group: 'activity' },
  withdrawalApproved: { number: 39, group: 'system' },
  withdrawalRefused: { number: 40, group: 'system' },
} as const satisfies Record<string, { number: number; group: MessageGroup }>

export type SystemMessageType = keyof typeof systemMessageTypes

export type ExamMessageType = {
  [Type in SystemMessageType]: (typeof systemMessageTypes)[Type]['group'] extends 'exam' ? Type : never
}[SystemMessageType]

const typesByNumber = new Map<number, SystemMessageType>()
for (const type of Object.keys(systemMessageTypes) as SystemMessageType[])
  typesByNumber.set(systemMessageTypes[type].number, type)

/** Undefined for a type that this version doesn't know. */
export const typeOfMessage = ({ messageType }: { messageType: number }) => typesByNumber.get(messageType)

/** Likes, and comments with mentions, have lists of their own under the numbers of their reminders. */
export const LIKE_NOTICES = systemMessageTypes.likeReminder.number
export const COMMENT_NOTICES = systemMessageTypes.commentReminder.number
