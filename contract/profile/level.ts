import { data, endpoint } from '../endpoint'
import { integer, optional } from '../fields'

export interface UserLevel {
  myLevel: number
  nickname: string
  /** Questions answered. */
  doTitlenum: number
  activeValue: number
  loginDays: number
  /** In minutes. */
  studyTime: number
  videoWatchMinutes: number
  currentExp: number
  requiredExp: number
  /** Like every progress here, in per cent of the way to the next level. */
  expProgress: number
  levelRequirements: {
    requiredDoTitleNum: number
    requiredActiveValue: number
    requiredViewTime: number
    requiredStudyTime: number
    progress: {
      doTitleProgress: number
      activeValueProgress: number
      viewTimeProgress: number
      studyTimeProgress: number
    }
  }
}

const duration = { seconds: integer(1, 86_400) }

export default {
  'GET /LevelController/GetUserLevelInfo': endpoint({}, data<UserLevel>()),
  /** `isUpgraded`: the level has risen since the last check. */
  'POST /LevelController/CheckLevelUpgrade': endpoint({}, data<{ myLevel: number; isUpgraded: boolean }>()),
  'POST /LevelController/UpdateDailyQuestionCount': endpoint({ count: integer(1, 1000) }, data()),
  'POST /LevelController/UpdateStudyTime': endpoint(duration, data()),
  'POST /LevelController/UpdateVideoWatchTime': endpoint({ ...duration, courseID: optional(integer()) }, data()),
}
