/*
 * Builds the records that the player's side of a duel sends. Each builder is a plain function
 * without state; the answer and time-out builders also fold the current question into the progress
 * so far, so the record carries the whole match. The duel may keep such a record and send it again
 * unchanged.
 */
import type { MatchResult } from '@contract/game'
import { MessageType, type GameMessage } from '@contract/game/messages'
import { mergeProgress, QUESTION_SECONDS, timeField, type PkProgress } from '@contract/game/referee'

/**
 * `fields` is spread last, so it can replace a default, as `cancelMessage` does with `userInfo`.
 */
const message = (type: number, info: object, fields?: object): GameMessage => ({
  type,
  userInfo: { type },
  info,
  ...fields,
})

export const isMatch = ({ type }: GameMessage) => type === MessageType.MatchSuccess || type === MessageType.BackRobot

const noDebug = { isDebug: '0' }

export const cancelMessage = () => message(MessageType.CancelMatch, { text: '退出挑战' }, { userInfo: { type: 6 } })

export const exitMessage = () => message(MessageType.EarlyFinish, { text: '中途退出pk' })

/** Names the match that the phone shows; without one, the hub announces what the phone has missed. */
export const catchUpMessage = (questionIds: string[]) =>
  message(MessageType.opponentStatus, { text: '获取对方进度', questionIds: questionIds.join() }, noDebug)

export const readyMessage = (code: string) =>
  message(MessageType.synchronizeTime, { text: `${code}准备完毕`, code }, noDebug)

export const loserMessage = (me: string, loseInfo: MatchResult) =>
  message(MessageType.loseInfo, { text: `${me}发送失败者信息`, loseInfo }, noDebug)

/**
 * Just the part of a duel that the builders read, so a `Duel` can be passed as it is.
 */
interface Turn {
  me: string
  opponent: string
  plate: object
  questionIds: number[]
  index: number
  progress: PkProgress[]
}

/**
 * `index` must lie within `questionIds`. `fields` comes last and may override the plate or the
 * placeholder `loseUserCode`.
 */
const withRecord = ({ plate, questionIds, index, progress }: Turn, fields: object) =>
  mergeProgress(progress, [{ ...plate, questionBankID: questionIds[index]!, loseUserCode: 'string', ...fields }])

/** Fixed values that the hub's record format requires. */
const answerStatistics = {
  correctTimeLong: '0',
  doQuestionTimeLong: '0',
  correctDouble: '0',
  loseCorrectTimeLong: '0',
  loseDoQuestionTimeLong: '0',
  loseCorrectDouble: '0',
}
const timeOutStatistics = {
  correctTimeLong: QUESTION_SECONDS,
  doQuestionTimeLong: '10',
  correctDouble: '0.1',
  loseCorrectTimeLong: '1',
  loseDoQuestionTimeLong: '10',
  loseCorrectDouble: '0.1',
}

/**
 * Only a right answer names the opponent as loser and carries a time; for a wrong one `point` is
 * false and spreads to nothing. The robot referee reads that time from the last progress entry.
 */
export function answerMessage(turn: Turn, isRight: boolean, seconds: number) {
  const { me, opponent, index } = turn
  const point = isRight && { loseUserCode: opponent, [timeField(me)]: seconds }
  const publicProgress = withRecord(turn, { ...answerStatistics, [me]: isRight, ...point })
  return message(
    MessageType.QuestionAnswered,
    { publicProgress, text: '做完了', isCorrect: isRight ? me : 0 },
    { questionIndex: index, [me]: isRight, ...(isRight && { text: `${me}回答正确` }) },
  )
}

/**
 * 'TimeOut' is not `true`, so `recallMiss` treats a pending time-out as a miss it already knows.
 */
export const timeOutMessage = (turn: Turn) =>
  message(
    MessageType.countdownEnd,
    { publicProgress: withRecord(turn, { ...timeOutStatistics, [turn.me]: false }), text: '没做超时' },
    { questionIndex: turn.index, [turn.me]: 'TimeOut' },
  )
