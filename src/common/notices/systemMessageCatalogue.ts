/*
 * Holds the wording, look and tap target of each system message type, and the names of the message
 * groups. Content is a list of plain strings and marked runs, or a function that builds such a
 * list from the message when its data is needed. `asRuns` turns both forms into uniform runs. Text
 * stays data throughout, so names and reasons from the server are never parsed as markup.
 */
import type { RoutePath } from '@/routes'
import { currentUser } from '@/utils/session'
import type { ExamOfMessage, SystemMessage } from '@contract/notices'
import { messageGroups, type MessageGroup, type SystemMessageType } from '@contract/notices/systemMessageTypes'

/**
 * A stretch of text with one style. Without a `mark` it is plain.
 */
export interface MessageRun {
  text: string
  mark?: 'highlight' | 'warning' | 'time'
}

type Pieces = (string | MessageRun)[]

/**
 * Use the function form as soon as the text depends on the message or the current user. A fixed
 * list is built once, when the module loads.
 */
export type MessageContent = Pieces | ((message: SystemMessage) => Pieces)

interface MessageType {
  title: string
  look: { icon: string; tint: string }
  content: MessageContent
  /** Where a tap leads. Exam notices and the welcome letter have pages of their own. */
  target?: RoutePath | 'teacherApplication'
}

/**
 * Plain strings are wrapped, while marked runs are passed on as they are. The runs of a fixed list
 * are thus the same objects for each message of that type, so callers must not change them.
 */
export const asRuns = (content: MessageContent, message: SystemMessage): MessageRun[] =>
  (typeof content === 'function' ? content(message) : content).map((piece) =>
    typeof piece === 'string' ? { text: piece } : piece,
  )

/**
 * Exported because messages of an unknown type borrow this look as well.
 */
export const system = { icon: 'i-tabler-bell', tint: 'text-gold' }
const exam = { icon: 'i-tabler-school', tint: 'text-exam' }
const service = { icon: 'i-tabler-building-community', tint: 'text-violet' }
const creator = { icon: 'i-tabler-bulb', tint: 'text-success' }
const activity = { icon: 'i-tabler-confetti', tint: 'text-accent' }

/**
 * Takes numbers too, so that a count such as the 0 for a missing exam length can be passed
 * directly.
 */
export const highlight = (text: string | number): MessageRun => ({ text: String(text), mark: 'highlight' })
const warning = (text: string): MessageRun => ({ text, mark: 'warning' })
const time = (text: string): MessageRun => ({ text, mark: 'time' })

/**
 * `||` rather than `??`, so that an empty name also becomes 未知考试.
 */
const nameOf = (examination?: ExamOfMessage) => highlight(examination?.examinationName || '未知考试')

/**
 * Brings its own full stop, so that it fits between two finished sentences. Without a reason it is
 * empty, and those sentences simply follow each other.
 */
const reasonOf = ({ messageContent }: SystemMessage) => (messageContent ? `原因：${messageContent}。` : '')

/**
 * Finds the reader's own mark in the exam's student list. The student's code is turned into a
 * string first, since the session's code is compared strictly. An absent student, a missing mark
 * or a negative one yields no pieces, while 0 counts as a real score. For 91.5 the pieces are "："
 * and a highlighted "91.5分".
 */
function ownScore({ artExamination }: SystemMessage) {
  const userCode = currentUser()?.userCode
  const own = artExamination?.studentList?.find((student) => String(student.examinationUserCode) === userCode)
  return own?.studentMarkSum === undefined || own.studentMarkSum < 0 ? [] : ['：', highlight(`${own.studentMarkSum}分`)]
}

/**
 * `satisfies` makes the compiler demand a name for each group, while the wider declared type lets
 * callers look up whatever number a message carries. Such a lookup can miss, so it needs a
 * fallback.
 */
export const parentTypes: Record<number, string> = {
  [messageGroups.root]: '系统根消息',
  [messageGroups.exam]: '考试小助手',
  [messageGroups.schoolService]: 'B端服务平台',
  [messageGroups.system]: '系统通知',
  [messageGroups.creator]: '创作小管家',
  [messageGroups.activity]: '活动通知',
} satisfies Record<(typeof messageGroups)[MessageGroup], string>

/**
 * The `Record` type forces an entry for each message type, so a type added to the contract won't
 * compile until it has a text here. Leave out `target` when a tap has no fixed page to open from
 * this table.
 */
export const messageTypes: Record<SystemMessageType, MessageType> = {
  root: {
    title: '系统通知',
    look: system,
    content: ['尊敬的用户，您收到一条', highlight('系统通知'), '，请及时查看。'],
  },
  exam: {
    title: '考试小助手',
    look: exam,
    content: ['尊敬的考生，您有一条来自', highlight('考试小助手'), '的重要通知，请注意查看。'],
  },
  schoolService: {
    title: 'B端服务平台',
    look: service,
    content: ['尊敬的用户，您有一条来自', highlight('B端服务平台'), '的通知需要处理。'],
  },
  system: { title: '系统通知', look: system, content: ['亲爱的用户，您有一条', highlight('系统通知'), '需要查看。'] },
  creator: {
    title: '创作小管家',
    look: creator,
    content: ['亲爱的创作者，您有一条来自', highlight('创作小管家'), '的通知。'],
  },
  examInvitation: {
    title: '考试通知',
    look: exam,
    content: [
      '尊敬的考生，您有一场',
      highlight('考试待参加'),
      '，请在规定时间内准时参加，严格按照考试要求进行。如有疑问请咨询相关发起人员，祝您考试顺利！',
    ],
  },
  examStartsSoon: {
    title: '考试参加提醒',
    look: exam,
    content: ({ artExamination }) => [
      '您有一场',
      nameOf(artExamination),
      '考试将在',
      time(artExamination?.startTime || '未知时间'),
      '开始，考试时长',
      highlight(artExamination?.totalTime || 0),
      '分钟，请提前做好准备。请注意考试时间，祝您考试顺利！',
    ],
  },
  examEndsSoon: {
    title: '考试即将结束提醒',
    look: exam,
    // The ten minutes are fixed wording and are not worked out from the exam's end, so the text is
    // true only if the message is sent at that moment.
    content: ({ artExamination }) => [
      '距离',
      nameOf(artExamination),
      '考试结束仅剩',
      warning('10分钟'),
      '，请合理安排剩余时间，确保按时提交。',
    ],
  },
  examScored: {
    title: '评分结果通知',
    look: exam,
    // The score's pieces bring their own colon. Without a score the sentence closes directly as
    // "成绩已出。".
    content: (message) => ['尊敬的考生，您的考试成绩已出', ...ownScore(message), '。感谢您的参与，继续加油！'],
  },
  examToScore: {
    title: '打分提醒',
    look: exam,
    content: ['尊敬的评委老师，有新的考试作品等待您评分，请及时完成评分工作。'],
  },
  judgeInvitation: {
    title: '评委打分邀请提醒',
    look: exam,
    content: ['尊敬的老师，您收到一个', highlight('考试评分邀请'), '，请登录系统查看详情并及时参与评分。'],
  },
  examNotRecorded: {
    title: '未录制人员提醒',
    look: exam,
    // Category and subject sit in one plain template string, so only the exam name and the time
    // left are marked. As in the notice about the exam's end, the five minutes are fixed wording.
    content: ({ artExamination }) => [
      '您参加的',
      nameOf(artExamination),
      `考试（${artExamination?.bigcategoryIDName || '未知类别'}-${artExamination?.specialIDName || '未知专业'}）即将在`,
      warning('5分钟'),
      '后结束，您尚未开始录制。请立即进行录制，以免影响您的考试成绩。',
    ],
  },
  accountExpires: {
    title: '账号即将到期',
    look: service,
    // A missing number of days shows as 0天, and an empty phone number as 暂无联系方式.
    content: ({ remindTime, phone }) => [
      '您好！您的账号将在',
      highlight(`${remindTime || 0}天`),
      `后到期，请及时续费以确保服务不受影响。如有疑问，请联系客服：${phone || '暂无联系方式'}`,
    ],
  },
  storageLow: {
    title: '视频内存不足',
    look: service,
    content: ['【存储预警】您的视频存储空间即将不足，请及时清理或升级存储空间，以免影响正常使用。'],
  },
  profileChanged: {
    title: '个人资料修改成功',
    look: system,
    target: 'pages/userHome/userHome',
    content: ['您的个人资料修改已成功，新的信息将在', highlight('5分钟内'), '同步完成。'],
  },
  welcome: {
    title: '您有一封信件待查收',
    look: system,
    content: ['亲爱的用户，您有一封新的信件待查收。请点击查看详情。'],
  },
  teacherApplied: {
    title: 'Tolvar艺术教师审核通知',
    look: creator,
    target: 'teacherApplication',
    content: ['您的艺术教师认证申请已提交，我们将在', highlight('7个工作日内'), '完成审核，请耐心等待。'],
  },
  teacherApproved: {
    title: 'Tolvar艺术教师审核通知',
    look: creator,
    target: 'teacherApplication',
    content: ['恭喜您！您的艺术教师认证已', highlight('通过审核'), '。您现在可以享受20+专属权益，期待您的更多作品！'],
  },
  teacherRefused: {
    title: 'Tolvar艺术教师审核通知',
    look: creator,
    target: 'teacherApplication',
    // With the reason 照片模糊 this reads "…未通过审核。原因：照片模糊。如需帮助…".
    content: (message) => [`很抱歉，您的艺术教师认证未通过审核。${reasonOf(message)}如需帮助，请联系客服。`],
  },
  videoApproved: {
    title: '视频审核通知',
    look: creator,
    target: 'pages/teacherChechIn/teacherChechIn',
    content: ['恭喜！您上传的视频已', highlight('通过审核'), '，作品将会在5分钟内上线，请耐心等待。'],
  },
  videoRefused: {
    title: '视频审核通知',
    look: creator,
    target: 'pages/teacherChechIn/teacherChechIn',
    content: (message) => [`很抱歉，您上传的视频未通过审核。${reasonOf(message)}如需帮助，请联系客服。`],
  },
  lessonRequest: {
    title: '约课待接受提醒',
    look: creator,
    content: ['您收到一个新的', highlight('约课请求'), '，请及时查看并确认。'],
  },
  likeReminder: {
    title: '点赞提醒',
    look: system,
    target: 'pages/message/message',
    content: ['您收到一条', highlight('点赞提醒'), '，请及时查看。'],
  },
  commentReminder: {
    title: '评论提醒',
    look: system,
    target: 'pages/message/message',
    content: ['您收到一条', highlight('评论提醒'), '，请及时查看。'],
  },
  followReminder: {
    title: '关注提醒',
    look: system,
    target: 'pages/message/message',
    content: ['您收到一条', highlight('关注提醒'), '，请及时查看。'],
  },
  signInReminder: {
    title: '签到提醒',
    look: system,
    target: 'pages/velmora-center/velmora-center',
    content: ['别忘了今天', highlight('签到'), '哦。'],
  },
  inviteCodeBound: {
    title: '绑定邀请码',
    look: system,
    target: 'page_member/pages/inviteRecommend/inviteRecommend',
    content: ['您已成功绑定邀请码，现在可以享受更多优惠。'],
  },
  voucher: {
    title: '赠送体验券',
    look: system,
    target: 'page_member/pages/vouchers/vouchers',
    content: ['有人赠送', highlight('1张体验券'), '，请及时查看。'],
  },
  exchangeCode: {
    title: '兑换码发放',
    look: system,
    target: 'page_member/pages/exchange/exchange',
    content: ['系统给您发放了', highlight('1个兑换码'), '，请及时查看。'],
  },
  activityApproved: {
    title: '活动通过',
    look: activity,
    target: 'page_activity/pages/activity_list/activity_list',
    content: ['恭喜您！您参加的', highlight('活动已通过审核'), '，请及时查看。'],
  },
  activityRefused: {
    title: '活动驳回',
    look: activity,
    target: 'page_activity/pages/activity_list/activity_list',
    content: ['很抱歉，您参加的', highlight('活动未通过审核'), '。如需帮助，请联系客服。'],
  },
  withdrawalApproved: {
    title: '提现通过',
    look: system,
    target: 'pages/teacherChechIn/wallet/wallet',
    content: ['您发起的提现已经', highlight('通过'), '，请及时査收。'],
  },
  withdrawalRefused: {
    title: '提现驳回',
    look: system,
    target: 'pages/teacherChechIn/wallet/wallet',
    content: ['很抱歉，您发起的提现未通过审核。如需帮助，请联系客服。'],
  },
}
