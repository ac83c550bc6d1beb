import { $cheeseApi } from '@/utils/request'

/** A player's level, "1" to "10", with the record behind it. */
export interface LevelInfo {
  myLevel?: string
  myScore?: number
  maxScore?: number
  winNub?: number
  loseNub?: number
  winRate?: string
  icon?: string
  nickname?: string
}

export const getMyLevelInfo = (bigcategoryID: string, sectionID: string) =>
  $cheeseApi<LevelInfo>({ url: '/gamePKController/getMyLevelInfo', data: { bigcategoryID, sectionID } }, true)
