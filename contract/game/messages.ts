export const MessageType = {
  beyondMe: -4,
  isFinish: -3,
  isQueue: -2,
  TokenInvalid: -1,
  RequestMatch: 1,
  CancelMatch: 2,
  MatchSuccess: 3,
  PlayerDisconnected: 4,
  PlayerReconnected: 5,
  QuestionAnswered: 6,
  QuizFinished: 7,
  EarlyFinish: 8,
  RequestRobot: 9,
  BackRobot: 10,
  NextQuestion: 11,
  HeartBeat: 12,
  opponentStatus: 13,
  synchronizeTime: 14,
  countdownEnd: 15,
  loseInfo: 16,
} as const

/** The one record that the game hub carries; each type adds its own fields. */
export interface GameMessage {
  type: number
  /** The sender; absent on what the referee says. */
  userCode?: string
  info?: unknown
  /** The opponent of a new match, as JSON text. */
  vsUserInfo?: string
  [field: string]: unknown
}

/** The `info` of `NextQuestion`. */
export interface Decision {
  /** JSON text of `{ publicProgress }`. */
  info: string
  winUserCode?: string
  myScore: number
  toScore: number
  questionIndex: number
}
