/*
 * Defines the art-score tasks, counts progress towards them and pays their rewards. Deeds reported
 * by other features enter through countForCreatorTask and taps through completeByTap; both need an
 * accepted creator and end in advance. Progress is stored under a key made from the current cycle,
 * so a new day or month starts at 0 without any reset. Payment is an entry in the art-score
 * ledger.
 */
import dayjs from 'dayjs'
import { and, eq } from 'drizzle-orm'
import { COMPLETE_ON_TAP, TaskId, type ArtScoreRule, type CreatorTask } from '@contract/creator/artScore'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { iconTile } from '../../media/pictures/tile'
import { creatorOf } from './creators'
import { artScoreEntries, creatorTaskCounts as counts } from './tables'

/**
 * The format turns a time into the cycle's key, such as "2030-03" for a month. Square brackets
 * make dayjs print the word as it is, so "once" is the same key at any time.
 */
const cycles = {
  day: { format: 'YYYY-MM-DD', limit: '每天一次' },
  month: { format: 'YYYY-MM', limit: '每月一次' },
  once: { format: '[once]', limit: '仅一次' },
}

interface Task {
  id: number
  title: string
  content: string
  reward: number
  icon: string
  /** A day by default. */
  cycle?: keyof typeof cycles
  /** How often it must be done for the reward; once by default. */
  target?: number
  /**
   * COMPLETE_ON_TAP is what lets completeByTap accept the task; tasks without it have to be
   * earned.
   */
  route?: string
  button?: string
}

export const creatorTasks = {
  signIn: {
    id: TaskId.signIn,
    title: '每日签到',
    content: '在开放平台签到',
    reward: 5,
    icon: 'calendar-check',
    route: COMPLETE_ON_TAP,
  },
  checkIn: {
    id: 2,
    title: '教学打卡',
    content: '记录今天的教学',
    reward: 2,
    icon: 'school',
    route: COMPLETE_ON_TAP,
    button: '打卡',
  },
  publishCourse: { id: TaskId.publishCourse, title: '发布课程', content: '新课程通过审核', reward: 50, icon: 'video' },
  rate: { id: TaskId.rate, title: '考试评分', content: '为一位考生评分', reward: 10, icon: 'star' },
  publishPost: {
    id: 5,
    title: '发布动态',
    content: '分享一条教学动态',
    reward: 5,
    icon: 'camera',
    route: '/pages/explore/explore',
  },
  invite: {
    id: TaskId.invite,
    title: '邀请好友',
    content: '本月邀请5位好友',
    reward: 100,
    icon: 'gift',
    cycle: 'month',
    target: 5,
  },
  certification: {
    id: TaskId.certification,
    title: '教师认证',
    content: '通过教师认证',
    reward: 100,
    icon: 'certificate',
    cycle: 'once',
  },
} satisfies Record<string, Task>

const tasks: Task[] = Object.values(creatorTasks)

const cycleOf = ({ cycle = 'day' }: Task, time = now()) => dayjs(time).format(cycles[cycle].format)

/**
 * The cycle follows createdAt rather than the present, so a backdated entry takes the key of its
 * own day.
 */
export const rewardEntry = (userCode: string, task: Task, createdAt = now()) => ({
  userCode,
  kind: 'task' as const,
  title: task.title,
  amount: task.reward,
  taskId: task.id,
  cycle: cycleOf(task, createdAt),
  createdAt,
})

const countOf = (userCode: string, task: Task) =>
  db
    .select()
    .from(counts)
    .where(and(eq(counts.userCode, userCode), eq(counts.taskId, task.id), eq(counts.cycle, cycleOf(task))))
    .get()?.count ?? 0

/** Pays when the target is reached. False if that had happened already in this cycle. */
function advance(userCode: string, task: Task) {
  const { target = 1 } = task
  const count = countOf(userCode, task) + 1
  // Returning before the write keeps the stored count at the target: with a target of 5, the sixth
  // deed leaves it at 5.
  if (count > target) return false
  db.insert(counts)
    .values({ userCode, taskId: task.id, cycle: cycleOf(task), count })
    .onConflictDoUpdate({ target: [counts.userCode, counts.taskId, counts.cycle], set: { count } })
    .run()
  // Equality pays just at the step that reaches the target. A reward may already be booked without
  // a count, as the seed does; the unique index on user, task and cycle then turns this insert
  // into nothing.
  if (count === target) db.insert(artScoreEntries).values(rewardEntry(userCode, task)).onConflictDoNothing().run()
  return true
}

/** Counts something the user did towards an art-score task, if the user is a creator. */
export function countForCreatorTask(userCode: string, name: keyof typeof creatorTasks) {
  // The result is dropped on purpose of no error: a deed beyond the target simply does not count.
  if (creatorOf(userCode)) advance(userCode, creatorTasks[name])
}

export function completeByTap(userCode: string, taskId: number) {
  if (!creatorOf(userCode)) refuse('请先完成教师认证', 202)
  const task = tasks.find(({ id }) => id === taskId) ?? refuse('任务不存在', 202)
  // Checked before advance, so a refused claim leaves no progress behind.
  if (task.route !== COMPLETE_ON_TAP) refuse('完成任务后，艺能会自动到账', 202)
  if (!advance(userCode, task)) refuse('今日已完成该任务', 202)
}

export const tasksOf = (userCode: string) =>
  tasks.map((task): CreatorTask => {
    const { id, title, content, reward, cycle = 'day', target = 1, route = '', button } = task
    // Counts for the current cycle only, so IsCompleted turns false again once a new day or month
    // begins.
    const count = countOf(userCode, task)
    return {
      TaskID: id,
      TaskTitle: title,
      TaskContent: content,
      TaskArtScore: reward,
      IsCompleted: count >= target,
      CompletedCount: count,
      TaskCycle: cycle,
      TaskTargetIndex: target,
      TaskIocnName: button,
      route,
    }
  })

export const artScoreRules = tasks.map(({ title, content, reward, cycle = 'day' }): ArtScoreRule => ({
  taskTitle: title,
  taskThresholdDesc: `${content}，${cycles[cycle].limit}`,
  taskArtScore: reward,
}))

/** By a file name such as "3.svg". */
export function drawTaskIcon(name: string) {
  // An unknown name gives -1, for which the lookup below finds no task; the picture is then
  // "checklist" with place 0.
  const place = tasks.findIndex(({ id }) => name === `${id}.svg`)
  return iconTile(tasks[place]?.icon ?? 'checklist', Math.max(place, 0))
}
