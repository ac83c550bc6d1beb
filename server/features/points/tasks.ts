/*
 * Counts what users do towards their daily tasks and reports today's progress. Features call
 * countForTask with the ids of what was done, which become rows for the local day, and todaysTasks
 * groups those rows by type. Nothing is reset at midnight: a new date simply matches no rows yet.
 */
import { and, count, eq, sum } from 'drizzle-orm'
import type { TaskRecord } from '@contract/points'
import { db } from '../../kernel/database'
import { localDate } from './dates'
import { picturePath } from './pictures'
import { taskCompletions } from './tables'

/** The app chooses a task's action by its `type`. */
const tasks = {
  signIn: { type: 1, name: '每日登录', reward: 2, limit: 1, description: '每天签到即可获得' },
  answer: { type: 3, name: '完成题目', reward: 1, limit: 50, description: '练习中每答对一题' },
  compete: { type: 4, name: '考试与PK', reward: 20, limit: 1, description: '完成一场考试或PK对战' },
  watch: { type: 2, name: '视频课程', reward: 10, limit: 10, description: '每观看10分钟课程' },
  react: { type: 6, name: '点赞评论', reward: 2, limit: 10, description: '点赞或评论课程、动态' },
  publish: { type: 8, name: '发布动态', reward: 5, limit: 3, description: '记录今天的练习' },
  share: { type: 7, name: '分享视频', reward: 2, limit: 6, description: '分享视频或课程给朋友' },
  invite: { type: 5, name: '邀请好友', reward: 100, limit: 10, description: '好友填写你的邀请码' },
}

export type TaskName = keyof typeof tasks

/**
 * Drizzle's and() drops an undefined condition, so without a task type this matches all of the
 * user's tasks today.
 */
export const isTodays = (userCode: string, taskType?: number) =>
  and(
    eq(taskCompletions.userCode, userCode),
    eq(taskCompletions.date, localDate()),
    taskType === undefined ? undefined : eq(taskCompletions.taskType, taskType),
  )

/** Counts something the user did towards a daily task. Each subject, such as a question's id, counts once a day. */
export function countForTask(userCode: string, task: TaskName, ...subjects: (string | number)[]) {
  if (!subjects.length) return
  const { type: taskType, limit } = tasks[task]
  // Nothing is awaited between this read and the insert, so no other request in the process can
  // slip in and exceed the limit.
  const rows = db.select().from(taskCompletions).where(isTodays(userCode, taskType)).all()
  const counted = new Set(rows.map(({ subject }) => subject))
  const date = localDate()
  // Known subjects are removed before the cut, or they would use up the places that remain. With a
  // limit of 3 and subjects 2 and 5 counted, a call with 2, 3, 3, 4 narrows to 3 and 4, and only 3
  // is added.
  const added = [...new Set(subjects.map(String))]
    .filter((subject) => !counted.has(subject))
    .slice(0, Math.max(limit - counted.size, 0))
    .map((subject) => ({ userCode, date, taskType, subject }))
  // Drizzle throws on an empty list of values.
  if (added.length) db.insert(taskCompletions).values(added).run()
}

export function todaysTasks(userCode: string) {
  const counts = db
    .select({ type: taskCompletions.taskType, finished: count(), claimed: sum(taskCompletions.isClaimed) })
    .from(taskCompletions)
    .where(isTodays(userCode))
    .groupBy(taskCompletions.taskType)
    .all()
  // The order of the tasks above is the order in the answer. The key also names the picture, so it
  // has to match a key of the task icons.
  return Object.entries(tasks).map(([key, { type, name, reward, limit, description }]): TaskRecord => {
    // A task nobody has touched today has no group and gets zeros. The sum arrives as a string,
    // hence the Number below.
    const { finished = 0, claimed = 0 } = counts.find((row) => row.type === type) ?? {}
    return {
      taskId: type,
      taskType: type,
      taskName: name,
      description,
      imageUrl: picturePath(key),
      velMoraReward: reward,
      dailyLimit: limit,
      todayFinishedCount: finished,
      todayClaimedCount: Number(claimed),
    }
  })
}
