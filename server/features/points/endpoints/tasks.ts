/*
 * Lists today's tasks and pays out their rewards. Both POST endpoints pass through finishedTask,
 * which refuses an unknown task or one not done today.
 */
import { taskContract } from '@contract/points'
import { db } from '../../../kernel/database'
import { implement, ok, refuse } from '../../../kernel/endpoint'
import { addPoints } from '../ledger'
import { taskCompletions } from '../tables'
import { isTodays, todaysTasks } from '../tasks'

function finishedTask(userCode: string, type: number) {
  const task = todaysTasks(userCode).find(({ taskType }) => taskType === type) ?? refuse('任务不存在', 202)
  return task.todayFinishedCount ? task : refuse('任务尚未完成', 202)
}

export default implement(taskContract, {
  'GET /api/VelMora/GetTaskListWithTodayCount': ({ user }) => ok(todaysTasks(user.userCode)),
  'POST /api/VelMora/CompleteTask': ({ fields, user }) => {
    // Only checks that the task is done; nothing is recorded here.
    finishedTask(user.userCode, fields.taskType)
    return ok()
  },
  'POST /api/VelMora/ClaimTaskReward': ({ fields: { taskType }, user: { userCode } }) => {
    const task = finishedTask(userCode, taskType)
    // One claim covers everything finished but unpaid: 3 finished, 1 claimed and a reward of 10
    // pay 20. The counts date from before the update below, which marks today's completions as
    // claimed.
    const velMoraReward = (task.todayFinishedCount - task.todayClaimedCount) * task.velMoraReward
    if (!velMoraReward) refuse('没有可领取的奖励', 202)
    db.update(taskCompletions).set({ isClaimed: true }).where(isTodays(userCode, taskType)).run()
    addPoints(userCode, velMoraReward, `任务奖励：${task.taskName}`)
    return ok({ velMoraReward })
  },
})
