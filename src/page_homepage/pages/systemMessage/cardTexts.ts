/*
 * Turns a system message into the title, body, detail rows and time that its card shows. Title and
 * body first resolve the message's type, then prefer the texts defined here and fall back to the
 * shared catalogue. The detail rows depend on the type, on the exam or course attached to the
 * message, and on whether the recipient is a judge. Messages may arrive without these attachments,
 * so the templates put empty text or a default in place of an absent field.
 */
import { formatTotalTime } from '@/common/exams/examDuration'
import { examTypeText } from '@/common/exams/examRoom'
import { asRuns, highlight, messageTypes, type MessageContent } from '@/common/notices/systemMessageCatalogue'
import { formatRoomCode } from '@/utils/format'
import { operator } from '@/utils/operator'
import { dayjs, timeText } from '@/utils/timeUtils'
import type { ExamOfMessage, SystemMessage } from '@contract/notices'
import { messageGroups, typeOfMessage, type SystemMessageType } from '@contract/notices/systemMessageTypes'

export interface DetailRow {
  label: string
  value: string
  icon?: string
  isUrgent?: boolean
}

const JUDGE = 1001
const FULL_TIME = 'YYYY年M月D日 H:mm'

const dateOf = (time?: string) => timeText(time, FULL_TIME)

/** The list's own titles; the other types go by the catalogue's. */
const titles: Partial<Record<SystemMessageType, string>> = {
  teacherApplied: '入驻资料提交',
  teacherApproved: '审核通过通知',
  teacherRefused: '审核驳回提醒',
  videoRefused: '视频审核驳回',
}

/** The examinees whom a judge's notice is about; a long list names the first of them. */
function examineeNames({ artExamination, examineeCount = 0 }: SystemMessage, separator: string) {
  // A message without an exam or a student list yields no names, which the callers show as empty
  // text or as "无".
  const named = artExamination?.studentList ?? []
  const names = named.map(({ examinationNickName }) => examinationNickName || '未知').join(separator)
  // With two names and a count of 30 this gives "晓棠、阿澈等30人". A count that is absent or equal to
  // the number of names adds nothing.
  return examineeCount > named.length ? `${names}等${examineeCount}人` : names
}

/** The list's own texts; the other types go by the catalogue's. */
const bodies: Partial<Record<SystemMessageType, MessageContent>> = {
  examInvitation: [
    '您有一场考试待参加，请在规定时间内准时参加，严格按照考试要求进行，如有疑问请咨询相关发起人员，祝您考试愉快!',
  ],
  examStartsSoon: ({ artExamination: exam }) => [
    `您有一场${exam?.nickName ?? ''}组织的考试将在${dateOf(exam?.startTime)}开始考试，目前距离考试结束`,
    highlight('不足20分钟'),
    '，请注意时间以免耽误考试，祝您考试顺利！',
  ],
  examEndsSoon: ({ artExamination: exam }) => [
    `您有一场${exam?.nickName ?? ''}组织的考试将在${dateOf(exam?.endTime)}时间截止，距离`,
    highlight('结束时间不足十分钟'),
    '，请尽快进行录制，如已录制请忽略此消息。',
  ],
  examScored: ['您有一场考试，相关评委已完成打分，考试相关记录将', highlight('保留30天'), '，请及时查看。'],
  examToScore: (message) => [`参考人员${examineeNames(message, ', ')}已经完成考试录制，请尽快前往进行评分。`],
  judgeInvitation: ({ artExamination: exam }) => [
    '您有一场考试评分邀请，请注意！预计考试',
    highlight(`结束时间为${dateOf(exam?.endTime)}`),
    '，如有时间请咨询相关发起人员。',
  ],
  // The role is read from the message itself here, not from its exam as in the detail rows.
  // Number() lets "1001" and 1001 match alike; these recipients are asked to remind others, the
  // rest to record.
  examNotRecorded: ({ artExamination: exam, isCertifiedType }) => [
    `您有一场考试${dateOf(exam?.startTime)} ${exam?.examinationName ?? ''}考试，目前距离考试时间`,
    highlight('不足30分钟'),
    [JUDGE, 2].includes(Number(isCertifiedType)) ? '，现还有人员未参加，请及时联系并提醒人员录制' : '，请尽快录制',
  ],
  accountExpires: ({ remindTime }) => [
    '您好！目前检测您的帐号',
    highlight(`将在${remindTime ?? 0}天后到期`),
    `，请及时联系对应商务，如有疑问欢迎拨打电话${operator.phone}`,
  ],
  storageLow: [`您好！经系统检测，视频内存即将不足，请登陆后台进行删除，后台地址${operator.backOffice}`],
  profileChanged: ['您的个人资料正在同步中，预计5分钟内同步，请耐心等待！'],
  welcome: ['终于等到您了，欢迎加入我们，从此刻开启你的艺术冒险之旅吧！'],
  teacherApplied: [
    '您的资料已提交，我们将会在收到的',
    highlight('7个工作日'),
    '内进行审核，审核结果推送至系统消息处，请注意查收~',
  ],
  teacherApproved: ['恭喜您', highlight('已签约Tolvar艺术教师！'), '您可以尊享20+专属权益，期待您的更多作品！'],
  teacherRefused: ({ messageContent }) => [
    '很抱歉，您的审核未通过，原因：',
    highlight(messageContent ?? ''),
    '，请按要求修改后再次提交，期待您的加入。',
  ],
  videoApproved: ['恭喜您！您上传的视频审核通过，作品将会在5分钟内进行同步，请耐心等待，赶快去分享吧！'],
  videoRefused: ({ messageContent }) => [
    '审核拒绝，您还未上传的视频被驳回，原因：',
    highlight(messageContent ?? ''),
    '，如需再次上传，请按要求修改后提交。',
  ],
  signInReminder: ['别忘了今日的签到哦！'],
  inviteCodeBound: ({ messageContent }) => [messageContent ?? ''],
  voucher: ['您收到一条', highlight('赠送体验券'), '，请及时查看。'],
  exchangeCode: ({ valve }) => ['系统给您发放的兑换码为：', highlight(valve ?? ''), '，请及时查看。'],
}

/**
 * Text defined here wins over the catalogue's title. An unresolved type and a group type share the
 * same fallback title.
 */
export function cardTitle(message: SystemMessage) {
  const type = typeOfMessage(message)
  // The list has no title for a message about a whole group.
  return !type || type in messageGroups ? '未知消息类型' : (titles[type] ?? messageTypes[type].title)
}

/**
 * Unlike the title, the body of a group message still comes from the catalogue; only an unresolved
 * type gives an empty list. The message is passed along because many contents are functions of it.
 */
export function cardBody(message: SystemMessage) {
  const type = typeOfMessage(message)
  return type ? asRuns(bodies[type] ?? messageTypes[type].content, message) : []
}

/**
 * The rows that invitations and ending notices share. An empty name falls back to the nickname,
 * just as an absent one does.
 */
const examRows = (exam: ExamOfMessage): DetailRow[] => [
  { label: '发起人：', value: exam.name || exam.nickName, icon: exam.userIcon },
  { label: '考试名称：', value: exam.examinationName },
  { label: '房间号：', value: formatRoomCode(exam.roomCode) },
]

const invitationRows = (exam: ExamOfMessage) => [
  ...examRows(exam),
  { label: '开始时间：', value: dateOf(exam.startTime) },
  { label: '考试时长：', value: formatTotalTime(exam.totalTime) },
]

const endingRows = (exam: ExamOfMessage) => [
  ...examRows(exam),
  { label: '预计结束时间：', value: dateOf(exam.endTime), isUrgent: true },
]

const examineeRows = (message: SystemMessage) => [
  { label: '人员数量：', value: `${message.examineeCount ?? 0}位` },
  { label: '名单：', value: examineeNames(message, '、') || '无' },
]

/**
 * Keyed by the course's isPublish value; courseRows shows "未知状态" for a value not listed here.
 */
const reviewStates: Record<number, string> = { 2: '审核通过', 3: '审核拒绝' }

const courseRows = (course: NonNullable<SystemMessage['couseInfo']>) => [
  { label: '视频标题：', value: course.title },
  { label: '所属类别：', value: examTypeText(course) },
  { label: '课程介绍：', value: course.introduce },
  { label: '影片标签：', value: course.label || '无' },
  { label: '审核状态：', value: reviewStates[course.isPublish] ?? '未知状态' },
]

/**
 * Collects the rows in display order. A judge's notice that an exam ends soon gets six: three
 * about the exam, its end time, then the number and names of the examinees.
 */
export function cardDetails(message: SystemMessage): DetailRow[] {
  const { artExamination: exam, couseInfo } = message
  const type = typeOfMessage(message)
  // This comes before the exam check because a refused video is described by its course and needs
  // no exam.
  if (type === 'videoRefused' && couseInfo) return courseRows(couseInfo)
  if (!exam) return []
  // The role may be text or a number, so it is converted before the comparison.
  const isForJudge = Number(exam.certifiedType) === JUDGE
  return [
    ...(type === 'examInvitation' ? invitationRows(exam) : []),
    ...(type === 'examEndsSoon' && isForJudge ? endingRows(exam) : []),
    ...(isForJudge ? examineeRows(message) : []),
  ]
}

/**
 * Shows less detail the older a message is. The checks run from the narrowest range to the widest,
 * so the order matters: a time from yesterday would also pass the week check.
 */
export function cardTime(creatTime: string, now = dayjs()) {
  const time = dayjs(creatTime)
  if (!time.isValid()) return ''
  if (time.isSame(now, 'day')) return time.format('H:mm')
  // Compares calendar days, not 24 hours: at 10:00, a message from 21:30 the evening before counts
  // as yesterday.
  if (time.isSame(now.subtract(1, 'day'), 'day')) return time.format('[昨天] H:mm')
  // Counts whole weeks. At 10:00 on 26 December, 11:00 on the 19th still shows its weekday, while
  // 09:00 that day shows the date.
  if (now.diff(time, 'week') < 1) return time.format('dddd H:mm')
  return time.format(time.isSame(now, 'year') ? 'M月D日' : FULL_TIME)
}
