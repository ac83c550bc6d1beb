/*
 * Exchanges quiz game data with the server: the user's level, a robot, results, past battles and
 * the ranking. Reads are narrowed by a plate, the pair of category and section ids, which is sent
 * as it is or merged with paging. Results against a person and against a robot go to separate
 * addresses, both quietly.
 */
import { $cheeseApi, recordOf } from '@/utils/request'
import type { FieldsOf } from '@contract/api'

export interface GamePlate {
  bigcategoryID: string
  sectionID: string
}

export const getMyLevelInfo = (plate: GamePlate) =>
  recordOf($cheeseApi({ url: '/gamePKController/getMyLevelInfo', data: plate }), 'myLevel', 'myScore', 'maxScore')

export const getRobot = (plate: GamePlate) => recordOf($cheeseApi({ url: '/gamePKController/getRobot', data: plate }))

export const uploadQuizRecords = (data: FieldsOf<'POST /gamePKController/UploadQuizRecords'>) =>
  recordOf($cheeseApi({ url: '/gamePKController/UploadQuizRecords', data, isQuiet: true }), 'winInfo', 'loseInfo')

export const uploadRobotQuizRecords = (data: FieldsOf<'POST /gamePKController/UploadRobotQuizRecords'>) =>
  recordOf($cheeseApi({ url: '/gamePKController/UploadRobotQuizRecords', data, isQuiet: true }), 'isWin')

export const getBattles = (plate: GamePlate, page: number, size: number) =>
  recordOf($cheeseApi({ url: '/gamePKController/getMyVSInfo', data: { ...plate, page, size } }), 'list', 'totalRows')

/**
 * The page is fixed at 1, so a longer ranking needs a larger `size`.
 */
export const getRanking = (plate: GamePlate, size: number) =>
  recordOf($cheeseApi({ url: '/gamePKController/getRankInfo', data: { ...plate, page: 1, size } }), 'list')
