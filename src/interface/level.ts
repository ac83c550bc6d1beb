/*
 * Reads the user's level, asks for an upgrade check and reports question counts, study time and
 * watch time, handing the replies back unprocessed.
 */
import { $get, $post, sendRequest } from '@/utils/request'

export const getUserLevelInfo = () => $get('/LevelController/GetUserLevelInfo')

export const checkLevelUpgrade = () => $post('/LevelController/CheckLevelUpgrade')

export const updateDailyQuestionCount = (count: number) => $post('/LevelController/UpdateDailyQuestionCount', { count })

export const updateStudyTime = (seconds: number) => $post('/LevelController/UpdateStudyTime', { seconds })

/**
 * Quiet, and tied to one course, unlike the study time above.
 */
export const updateVideoWatchTime = (seconds: number, courseID: number) =>
  sendRequest({ url: '/LevelController/UpdateVideoWatchTime', data: { seconds, courseID }, isQuiet: true })
