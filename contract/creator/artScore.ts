import { data, endpoint, publicFile } from '../endpoint'
import { integer, oneOf, optionalText, pageNumber, pageSize, text } from '../fields'

/** The tasks whose action the app knows; every other one follows its `route`. */
export const TaskId = { signIn: 1, publishCourse: 3, rate: 4, invite: 7, certification: 9 } as const

/** The `route` of a task that a tap completes. */
export const COMPLETE_ON_TAP = '0'

export interface CreatorTask {
  TaskID: number
  TaskTitle: string
  TaskContent: string
  TaskArtScore: number
  /** In the current cycle. */
  IsCompleted: boolean
  CompletedCount: number
  /** A task that is not for a "day" shows its progress. */
  TaskCycle: string
  TaskTargetIndex: number
  /** The text of its button. */
  TaskIocnName?: string
  /** `COMPLETE_ON_TAP`, a web address, a route with its query, or empty. */
  route: string
}

export interface ArtScoreSummary {
  totalArtScore: number
  /** The balance. */
  lastArtScoreRemain: number
  authenticationDayCount: number
}

export interface ArtScoreEntry {
  ID: number
  ArtTypeName: string
  ArtType: string
  TaskExchangeID: number | null
  CreateTime: string
  /** Negative for a spending. */
  ArtScore: number
}

export interface ArtScoreRule {
  taskTitle: string
  taskThresholdDesc: string
  taskArtScore: number
}

export default {
  'GET /openPlatformController/GetUserArtScoreSummary': endpoint({}, data<ArtScoreSummary>()),
  'GET /openPlatformController/GetUserTasks': endpoint({}, data<CreatorTask[]>()),
  /** Only for a task that a tap completes. The reward is the server's own, whatever `artScore` says. */
  'POST /openPlatformController/AddUserArtScoreLog': endpoint(
    { artType: oneOf('task'), taskExchangeID: integer(), artScore: optionalText() },
    data(),
    { once: true },
  ),
  'GET /openPlatformController/GetUserTaskDetails': endpoint(
    { page: pageNumber, pageSize: pageSize() },
    data<{ taskDetails: ArtScoreEntry[]; totalRecords: number }>(),
  ),
  'GET /openPlatformController/GetTasks/1001': endpoint({}, data<ArtScoreRule[]>()),
  'GET /task-icon/:name': publicFile({ name: text() }),
}
