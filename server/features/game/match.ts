import { minutesAndSeconds } from '@contract/durations'
import type { MatchResult } from '@contract/game'
import { MessageType, type GameMessage } from '@contract/game/messages'
import {
  decisionFor,
  hasAnswered,
  judge,
  opponentOf,
  QUESTION_SECONDS,
  shortestDuel,
  winnerOf,
  type Answer,
  type Scoreboard,
} from '@contract/game/referee'
import { now, SECOND } from '../../kernel/clock'
import { countFinishedDuel, playerOf } from './players'

/** The longest that a phone takes from the match to the first question, and from a decision to the next one. */
const START_DELAY = 8 * SECOND
const REVEAL_DELAY = 2 * SECOND
/** A phone reports its own time-out; after this long the hub does it. */
const QUESTION_TIMEOUT = (QUESTION_SECONDS + 6) * SECOND
const ABSENCE_LIMIT = 30 * SECOND
/** The longest that a phone takes to say that it shows the match, on a slow line or after a cut; older ones say it late. */
const NOTICE_LIMIT = 15 * SECOND
/** The winner uploads the result and passes it to the loser; after this long the hub does both. */
const UPLOAD_TIMEOUT = 8 * SECOND

const voidMessage: GameMessage = { type: MessageType.isFinish }

export type Tell = (userCode: string, message: GameMessage) => void

export type Match = ReturnType<typeof createMatch>

/** A match between two people. Its owner calls `checkDeadlines` at `nextDeadline`. */
export function createMatch(plate: string, players: [string, string], questionIds: number[], tell: Tell) {
  let board: Scoreboard = { players, questionIds, progress: [], index: 0 }
  const startedAt = now()
  let questionShownAt = startedAt + START_DELAY
  const absentSince = new Map(players.map((player) => [player, startedAt]))
  /** Whose phone hasn't shown the match yet, so that it can't be lost. */
  const unaware = new Set(players)
  /** Who let the last question pass without even reporting a time-out. */
  const silent = new Set<string>()
  const readyMessages = new Map<string, GameMessage>()
  let end: { at: number; winner?: string; leaver?: string; isVoid: boolean } | undefined
  let result: MatchResult | undefined
  let isLoserTold = false

  const tellOpponent = (player: string, message: GameMessage) =>
    tell(opponentOf(board, player), { ...message, userCode: player })

  const leaveMessage = (userCode: string) => ({
    type: MessageType.EarlyFinish,
    userCode,
    userInfo: { type: MessageType.EarlyFinish },
    info: { text: '中途退出pk' },
  })

  /** A right answer would have decided the open question. */
  const missMessage = (userCode: string): GameMessage => ({
    type: MessageType.QuestionAnswered,
    userCode,
    questionIndex: board.index,
    [userCode]: false,
  })

  const announcementFor = (player: string): GameMessage => ({
    type: MessageType.MatchSuccess,
    vsUserInfo: JSON.stringify(playerOf(opponentOf(board, player), plate)),
    info: questionIds.join(','),
  })

  /** Answers that came faster than any phone shows the questions win nothing. */
  function finish(leaver?: string) {
    const isVoid = unaware.size > 0
    const isReal = !isVoid && now() - startedAt >= shortestDuel(board.index) * SECOND
    const winner = isReal ? winnerOf(board.progress.slice(0, board.index), players, leaver) : undefined
    end = { at: now(), leaver, winner, isVoid }
    // Whoever has taken questions meanwhile would expect to win.
    if (isVoid) for (const player of players) tell(player, voidMessage)
    else if (leaver) tellOpponent(leaver, leaveMessage(leaver))
  }

  /** The player's own figure leaves out the line's delay, so it counts, unless the hub saw that it took longer. */
  const believableSeconds = (claimed: number) => Math.max(claimed, (now() - questionShownAt) / SECOND)

  function answer(given: Answer, relayed?: GameMessage) {
    const ruling = !end && judge(board, { ...given, seconds: believableSeconds(given.seconds) })
    if (!ruling) return
    if (ruling.board.index > board.index) questionShownAt = now() + REVEAL_DELAY
    board = ruling.board
    if (relayed) tellOpponent(given.player, relayed)
    for (const [player, message] of ruling.messages) tell(player, message)
    if (board.index === questionIds.length) finish()
  }

  const leave = (player: string) => void (end || finish(player))

  /** Counts the match the first time; undefined while it has no winner. */
  function count(uploadedTime?: string) {
    if (!end?.winner) return undefined
    const gameTime = uploadedTime ?? minutesAndSeconds((end.at - startedAt) / SECOND)
    return (result ??= {
      winInfo: countFinishedDuel(end.winner, { plate, isWin: true, gameTime }),
      loseInfo: countFinishedDuel(opponentOf(board, end.winner), { plate, isWin: false, gameTime }),
    })
  }

  /** The result is the hub's, whatever the winner's message says. */
  function tellLoser() {
    const loseInfo = count()
    if (!loseInfo) return
    isLoserTold = true
    const type = MessageType.loseInfo
    const { userCode } = loseInfo.winInfo
    tellOpponent(userCode, { type, userInfo: { type }, info: { text: `${userCode}发送失败者信息`, loseInfo } })
  }

  /** Repeats what a player may have missed; the phone ignores what it already knows. */
  function catchUp(player: string) {
    const opponent = opponentOf(board, player)
    const opponentReady = readyMessages.get(opponent)
    if (!end && opponentReady) tellOpponent(opponent, opponentReady)
    if (board.index) tell(player, decisionFor(board, player))
    if (!end && hasAnswered(board, player)) tell(player, missMessage(player))
    if (end?.isVoid) tell(player, voidMessage)
    else if (end?.leaver === opponent) tell(player, leaveMessage(opponent))
    else if (end?.winner === opponent) tellLoser()
    else if (end?.leaver === player) tell(player, voidMessage)
  }

  function markAbsent(player: string) {
    if (!absentSince.has(player)) absentSince.set(player, now())
  }

  function markPresent(player: string) {
    unaware.delete(player)
    absentSince.delete(player)
    silent.delete(player)
  }

  /** A phone names the questions of the match that it shows; after a reconnection it may not know of this one. */
  function resume(player: string, shownQuestions: unknown) {
    if (!unaware.has(player)) markPresent(player)
    else if (shownQuestions === questionIds.join()) unaware.delete(player)
    else if (!end) tell(player, announcementFor(player))
    catchUp(player)
  }

  function forfeit(player: string) {
    leave(player)
    catchUp(player)
  }

  function checkDeadlines() {
    if (end) return void (!isLoserTold && now() >= end.at + UPLOAD_TIMEOUT && tellLoser())
    if (now() >= startedAt + NOTICE_LIMIT) for (const player of unaware) return forfeit(player)
    for (const [player, since] of absentSince) if (now() >= since + ABSENCE_LIMIT) return forfeit(player)
    if (now() < questionShownAt + QUESTION_TIMEOUT) return
    const questionIndex = board.index
    for (const player of players.filter((one) => !hasAnswered(board, one))) {
      if (silent.has(player)) return forfeit(player)
      silent.add(player)
      answer({ player, questionIndex, isRight: false, seconds: QUESTION_SECONDS })
    }
  }

  /** Undefined once nothing is left to do. */
  function nextDeadline() {
    if (end) return end.winner && !isLoserTold ? end.at + UPLOAD_TIMEOUT : undefined
    if (unaware.size) return startedAt + NOTICE_LIMIT
    return Math.min(questionShownAt + QUESTION_TIMEOUT, ...[...absentSince.values()].map((at) => at + ABSENCE_LIMIT))
  }

  return {
    players,
    isOver: () => Boolean(end),
    isWinner: (player: string) => end?.winner === player,
    announcementFor,
    /** Too late for whoever has seen the match: that is leaving. */
    cancel: (player: string) => void (unaware.has(player) && leave(player)),
    ready(player: string, message: GameMessage) {
      readyMessages.set(player, message)
      if (!end) tellOpponent(player, message)
    },
    answer,
    leave,
    count,
    tellLoser,
    resume,
    markAbsent,
    markPresent,
    checkDeadlines,
    nextDeadline,
  }
}
