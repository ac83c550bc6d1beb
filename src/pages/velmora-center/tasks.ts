/*
 * Derives a task's state from the day's counts; the state picks the button text.
 */
import type { TaskRecord } from '@contract/points'

export const SIGN_IN_TASK = 1

type Counts = Pick<TaskRecord, 'taskType' | 'dailyLimit' | 'todayFinishedCount' | 'todayClaimedCount'>

export const taskButtonTexts = { claimable: '领取奖励', completed: '已完成', signIn: '签到', open: '去完成' }

/** An unclaimed reward comes first, also at the daily limit. */
export function taskStateOf({ taskType, dailyLimit, todayFinishedCount, todayClaimedCount }: Counts) {
  if (todayFinishedCount > todayClaimedCount) return 'claimable'
  // A limit of 0 sets no bound, so such a task is never completed. With a limit of 3, three
  // finished and claimed are.
  if (dailyLimit > 0 && todayFinishedCount >= dailyLimit) return 'completed'
  return taskType === SIGN_IN_TASK ? 'signIn' : 'open'
}
