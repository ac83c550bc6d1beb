/*
 * Connects the art-score and task requests to the functions that answer them, passing on the
 * user's code where the answer is personal.
 */
import contract from '@contract/creator/artScore'
import { file, implement, ok } from '../../kernel/endpoint'
import { artScoreLedgerOf, artScoreSummaryOf } from './artScore'
import { artScoreRules, completeByTap, drawTaskIcon, tasksOf } from './tasks'

export default implement(contract, {
  'GET /openPlatformController/GetUserArtScoreSummary': ({ user }) => ok(artScoreSummaryOf(user.userCode)),
  'GET /openPlatformController/GetUserTasks': ({ user }) => ok(tasksOf(user.userCode)),
  'POST /openPlatformController/AddUserArtScoreLog': ({ fields, user }) => {
    // Only the task's id is taken from the request; the amount paid comes from the task list.
    completeByTap(user.userCode, fields.taskExchangeID)
    return ok()
  },
  'GET /openPlatformController/GetUserTaskDetails': ({ fields, user }) =>
    ok(artScoreLedgerOf(user.userCode, fields.page, fields.pageSize)),
  'GET /openPlatformController/GetTasks/1001': () => ok(artScoreRules),
  'GET /task-icon/:name': ({ fields }) => file('image/svg+xml', drawTaskIcon(fields.name)),
})
