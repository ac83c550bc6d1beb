/*
 * Declares what a phone and the back end exchange about quiz matches: a player's standing, the
 * strength of a robot opponent, the results of finished matches, the history and the ranking.
 * Request fields are checked at run time by the schemas, while replies are described by types
 * alone. The `plate` fields narrow the requests, and `performance` adds the sender's own figures
 * to both kinds of upload.
 */
import * as v from 'valibot'
import { data, endpoint, publicFile } from './endpoint'
import { oneOf, optionalText, paging, text } from './fields'

export interface Player {
  userCode: string
  nickname: string
  icon: string
  /** The dan, "1" to "10". */
  myLevel: string
}

export interface LevelInfo extends Player {
  myScore: number
  /** The score that completes the dan. */
  maxScore: number
  winNub: number
  loseNub: number
  /** A percentage without the sign. */
  winRate: string
}

export interface RobotOption {
  robotNub: string
  /** Seconds. */
  answerTimeMin: number | string
  answerTimeMax: number | string
  /** The chance of a right answer in percent, by the question's difficulty. */
  [rate: `Difficulty${number}`]: number | string
}

/** What a match did to one player: `score` is its points, `myLevel` the dan afterwards. */
export interface PlayerResult {
  userCode: string
  /**
   * Both codes are non-empty text and so truthy: compare with '1' instead of testing the value.
   */
  isWin: '1' | '-1'
  myLevel: string
  score: number
}

export interface MatchResult {
  winInfo: PlayerResult
  loseInfo: PlayerResult
}

export interface RobotResult extends PlayerResult {
  robotScore: number
}

export interface Battle {
  ID: number
  isWin: '1' | '-1'
  creatTime: string
  /** "M:SS" */
  doQuestionTimeLong: string
  score: number
}

interface RankEntry extends Player {
  ID: string
  myScore: number
}

interface Rows<Row> {
  list: Row[]
  totalRows: number
}

const plate = { bigcategoryID: optionalText(8), sectionID: optionalText(8) }

/**
 * Shared by both uploads. `doQuestionTimeLong` is the one required field here, and its seconds
 * need two digits: "0:07" passes, "0:7" is refused.
 */
const performance = {
  ...plate,
  correctTimeLong: optionalText(),
  doQuestionTimeLong: v.pipe(text(), v.regex(/^\d{1,4}:\d\d$/)),
  correctDouble: optionalText(),
}

/**
 * A match between two people names its loser in `loseUserCode`; against a robot, `isWin` carries
 * the outcome.
 */
export default {
  'POST /gamePKController/getMyLevelInfo': endpoint(plate, data<LevelInfo>()),
  'POST /gamePKController/getRobot': endpoint(plate, data<RobotOption>()),
  'POST /gamePKController/UploadQuizRecords': endpoint(
    {
      ...performance,
      loseUserCode: text(),
      loseCorrectTimeLong: optionalText(),
      loseDoQuestionTimeLong: optionalText(),
      loseCorrectDouble: optionalText(),
    },
    data<MatchResult>(),
  ),
  'POST /gamePKController/UploadRobotQuizRecords': endpoint(
    {
      ...performance,
      isWin: oneOf('1', '-1'),
      robotUserCode: text(),
      robotCorrectTimeLong: optionalText(),
      robotDoQuestionTimeLong: optionalText(),
      robotNub: optionalText(),
    },
    data<RobotResult>(),
  ),
  'POST /gamePKController/getMyVSInfo': endpoint({ ...plate, ...paging }, data<Rows<Battle>>()),
  'POST /gamePKController/getRankInfo': endpoint({ ...plate, ...paging }, data<Rows<RankEntry>>()),
  'GET /static/game/audio/:folder/:name': publicFile({ folder: text(), name: text() }),
}
