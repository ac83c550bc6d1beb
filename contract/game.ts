import { data, endpoint } from './endpoint'
import { optionalText } from './fields'

/** A player's level, "1" to "10", with the record behind it. */
export interface LevelInfo {
  userCode: string
  nickname: string
  icon: string
  myLevel: string
  myScore: number
  maxScore: number
  winNub: number
  loseNub: number
  winRate: string
}

export default {
  'POST /gamePKController/getMyLevelInfo': endpoint(
    { bigcategoryID: optionalText(), sectionID: optionalText() },
    data<LevelInfo>(),
  ),
}
