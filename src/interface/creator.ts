/*
 * Serves the art score and statistics of a creator. Tasks come from one list, and a task taken
 * from it can be passed straight to the request that logs its score; the ledger and the rules are
 * read separately. The statistics take a date range, and the details by indicator switch to
 * another address when a course is given.
 */
import type { Attempt } from '@/utils/attempt'
import { $baseURL, $get, $submitForm, listOf, recordOf, sendRequest } from '@/utils/request'
import type { CreatorTask } from '@contract/creator/artScore'
import type { DateRange } from '@contract/creator/statistics'

export const getArtScoreSummary = () => recordOf($get('/openPlatformController/GetUserArtScoreSummary'))

export const getCreatorTasks = () => listOf($get('/openPlatformController/GetUserTasks'), 'TaskID', 'TaskArtScore')

/**
 * Sends nothing and only builds an address: task 7 gives `/task-icon/7.svg` after the base URL.
 */
export const getTaskIconUrl = (taskId: number) => `${$baseURL}/task-icon/${taskId}.svg`

/**
 * Renames the task's fields on the way out: `TaskID` 7 with `TaskArtScore` 20 is sent as
 * `taskExchangeID` 7 and `artScore` 20.
 */
export const addArtScoreLog = ({ TaskID, TaskArtScore }: CreatorTask, attempt: Attempt) =>
  sendRequest({
    url: '/openPlatformController/AddUserArtScoreLog',
    data: { artType: 'task', taskExchangeID: TaskID, artScore: TaskArtScore },
    attempt,
    isQuiet: true,
  })

export const getArtScoreLedger = (page: number, pageSize: number) =>
  recordOf($get('/openPlatformController/GetUserTaskDetails', { page, pageSize }), 'taskDetails')

export const getArtScoreRules = () => listOf($get('/openPlatformController/GetTasks/1001'), 'taskTitle')

export const getStatsSummary = () => recordOf($submitForm('/openPlatformController/GetUserStatsSummary', {}))

export const getIndexTrend = (range: DateRange) =>
  recordOf($submitForm('/openPlatformController/GetNumberDataInfo', range))

export const getDataOverview = (range: DateRange) =>
  recordOf($get('/openPlatformController/GetDatalargeCapitalization', range), 'totalStatistics')

/** Of one course, or of all the user's courses. */
export const getIndicatorDetails = (range: DateRange, courseID?: string) =>
  recordOf(
    courseID === undefined
      ? $get('/openPlatformController/GetStatistics', range)
      : $get('/openPlatformController/GetCourseStatistics', { courseID, ...range }),
  )
