/*
 * Writes scripted conversations into the chat table, dated back from the present. All rows are
 * built first and then inserted singly in list order. Positions therefore follow the order of the
 * list, while sentAt follows each conversation's own age.
 */
import { HOUR, MINUTE, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { otherStudents, otherTeachers, PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'
import { nextPosition } from './messages'
import { chatMessages } from './tables'

interface Conversation {
  /** They take turns, the first one beginning. */
  between: [string, string]
  /**
   * The age of the first line; each later one follows after three minutes. With 1 hour and three
   * lines, the last is 54 minutes old.
   */
  hoursAgo: number
  lines: string[]
  endsUnread?: boolean
}

/**
 * Counts from zero. The list below is built on import and asks for places up to 7, so
 * otherStudents needs at least eight entries.
 */
const student = (place: number) => otherStudents[place]!.userCode

const conversations: Conversation[] = [
  {
    between: [STUDENT, TEACHER],
    hoursAgo: 26,
    lines: ['老师好，第三首练习曲的左手总是慢半拍', '先用节拍器 60 单独练左手，稳了再合手。', '好的，我今晚就练！'],
  },
  {
    between: [TEACHER, STUDENT],
    hoursAgo: 1,
    lines: ['左手练得怎么样了？', '稳多了，已经能合到 72 了😊', '很好。考前别再加速，保持手感，早点休息。'],
  },
  {
    between: [student(0), STUDENT],
    hoursAgo: 5,
    lines: ['周六一起去琴房吗？想找人互相听听视唱', '好呀，上午九点怎么样', '没问题，我来订琴房'],
  },
  {
    between: [STUDENT, student(1)],
    hoursAgo: 75,
    lines: ['属七和弦的转位你是怎么记的？', '找二度在哪：在上面是五六，在中间是三四，在下面是二。', '懂了，谢谢！'],
  },
  {
    between: [STUDENT, student(7)],
    hoursAgo: 30,
    lines: ['你的乐理笔记能借我看看吗？', '可以呀，明天早自习带给你📒'],
  },
  {
    between: [STUDENT, otherTeachers[2]!.userCode],
    hoursAgo: 52,
    lines: ['叶老师，听写总是来不及记怎么办？', '第一遍只听不写，先把拍号和句数记住。'],
  },
  {
    between: [student(4), STUDENT],
    hoursAgo: 100,
    lines: ['元旦汇演你唱第几个？', '第五个，就在你们的群舞后面', '那我在侧台给你加油🎉'],
  },
  {
    between: [student(1), TEACHER],
    hoursAgo: 8,
    lines: ['林老师，自选曲目可以换成《彩云追月》吗？', '可以，很适合你的触键。下节课带谱子来。'],
  },
  {
    between: [otherTeachers[0]!.userCode, TEACHER],
    hoursAgo: 50,
    lines: ['模拟考的听写题我出好了，有空帮我看看难度？', '好，明天上午给你意见。'],
  },
  {
    between: [SCHOOL_TEACHER, PRINCIPAL],
    hoursAgo: 2,
    lines: ['周校长，期末模拟考的评委已经排好了。', '辛苦了，考生都通知到了吗？', '都通知到了，考前一天我再提醒一次。'],
    endsUnread: true,
  },
  {
    between: [student(3), SCHOOL_TEACHER],
    hoursAgo: 3,
    lines: ['陈老师，录考试视频需要露出双手吗？', '需要，脸和双手都要在画面里。', '明白了，那我把手机放在琴的右侧。'],
    endsUnread: true,
  },
]

export default function seed() {
  const rows = conversations.flatMap(({ between, hoursAgo, lines, endsUnread }, number) =>
    lines.map((content, line) => {
      // Both numbers are needed: the id must be unique per sender, and one person begins several
      // conversations.
      const tempMessageId = `temp_seed_${number}_${line}`
      return {
        messageId: `seed-${number}-${line}`,
        tempMessageId,
        fromUserCode: between[line % 2]!,
        toUserCode: between[(line + 1) % 2]!,
        sentAt: now() - hoursAgo * HOUR + line * 3 * MINUTE,
        isRead: !(endsUnread && line === lines.length - 1),
        payload: { content, messageType: 'text', tempMessageId },
      }
    }),
  )
  // One insert at a time, since nextPosition() looks up the highest stored position and would give
  // rows of a joint insert no distinct ones.
  for (const row of rows)
    db.insert(chatMessages)
      .values({ position: nextPosition(), ...row })
      .run()
}
