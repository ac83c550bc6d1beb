import { localTime } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { demoAccounts } from '../account/demoAccounts'
import { addSystemMessage } from './systemMessages'
import { unreadCounts } from './tables'

const minute = 60_000
const day = 24 * 60 * minute

interface Notice {
  messageType: number
  bigMessageType: number
  /** How long ago it came. */
  age: number
  isRead?: 1
  [field: string]: unknown
}

/** `days` count from today. */
const exam = (id: number, examinationName: string, days: number) => ({
  id,
  examinationName,
  name: '江城音乐附中',
  nickName: '周校长',
  roomCode: '318204775',
  startTime: localTime(new Date().setHours(14, 0, 0) + days * day),
  endTime: localTime(new Date().setHours(15, 30, 0) + days * day),
  totalTime: 90,
  bigcategoryIDName: '音乐',
  specialIDName: '声乐',
  studentList: [],
})

const welcome: Notice = { messageType: 18, bigMessageType: 4, age: 40 * day, isRead: 1, messageContent: '100101' }

/** What the system has told each kind of user, newest first. */
const notices: Record<string, () => Notice[]> = {
  101: () => [
    { messageType: 9, bigMessageType: 2, age: 12 * minute, artExamination: exam(2101, '声乐期末模拟考', 3) },
    { messageType: 32, bigMessageType: 1, age: day },
    { messageType: 11, bigMessageType: 2, age: 3 * day, isRead: 1, artExamination: exam(2094, '视唱练耳月考', -4) },
    { messageType: 17, bigMessageType: 4, age: 9 * day, isRead: 1 },
    welcome,
  ],
  1001: () => [
    { messageType: 12, bigMessageType: 2, age: 35 * minute, artExamination: exam(2101, '声乐期末模拟考', -1) },
    { messageType: 24, bigMessageType: 6, age: day },
    {
      messageType: 25,
      bigMessageType: 6,
      age: 5 * day,
      isRead: 1,
      messageContent: '画面过暗，看不清手型',
      couseInfo: {
        title: '钢琴即兴伴奏入门',
        bigcategoryIDName: '音乐',
        specialIDName: '钢琴',
        introduce: '四个和弦弹唱一首歌',
        label: '即兴伴奏',
        isPublish: 3,
      },
    },
    { messageType: 20, bigMessageType: 6, age: 60 * day, isRead: 1 },
    welcome,
  ],
}

const schoolNotices = (): Notice[] => [
  { messageType: 15, bigMessageType: 3, age: 2 * 60 * minute, remindTime: 15, phone: '400-820-1100' },
  { messageType: 16, bigMessageType: 3, age: 2 * day, isRead: 1 },
  welcome,
]

export default function seed() {
  for (const { userCode, identity } of demoAccounts) {
    for (const { age, ...notice } of (notices[identity] ?? schoolNotices)()) {
      addSystemMessage(userCode, { ...notice, creatTime: localTime(Date.now() - age) })
    }
    db.insert(unreadCounts)
      .values({ userCode, sumCount: 2, likeMsgCount: 2, userMsgCount: 1, commentMsgCount: 1 })
      .run()
  }
}
