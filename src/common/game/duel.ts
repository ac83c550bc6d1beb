import type { GamePlate } from '@/interface/game'
import { readJson } from '@/shell/network'
import type { MatchResult } from '@contract/game'
import { MessageType, type Decision, type GameMessage } from '@contract/game/messages'
import { mergeProgress, QUESTION_SECONDS, REVEAL_SECONDS, winnerOf, type PkProgress } from '@contract/game/referee'
import { answerMessage, exitMessage, readyMessage, timeOutMessage } from './messages'

const START_DELAY = 1000
const START_TIMEOUT = 5000

export interface DuelSetup {
  me: string
  opponent: string
  plate: GamePlate
  questionIds: number[]
  isRobot: boolean
}

/** What a match did to the player. The level and the points are known once the server has counted it. */
export interface DuelResult {
  isWin: boolean
  myLevel?: string
  score?: number
  opponentScore?: number
}

type Ending = 'win' | 'fail' | 'out' | 'draw' | 'void'

export interface Duel extends DuelSetup {
  phase: 'waiting' | 'open' | 'answered' | 'revealing' | 'uploading' | 'uploadFailed' | 'awaitingResult' | 'ended'
  /** The question that is due, whether or not it has loaded. */
  index: number
  secondsLeft: number
  /** The player's letters by question index; empty for a wrong one that a reload has lost. */
  chosen: Record<number, string>
  /** The decided questions, as the referee told them. */
  progress: PkProgress[]
  /** Sent again after a reconnection, until the referee has decided the question. */
  unconfirmed?: GameMessage
  hasOpponentMissed: boolean
  leaver?: string
  result?: DuelResult
  ending?: Ending
}

export type DuelEvent =
  | { type: 'entered' | 'startDue' | 'reconnected' | 'left' | 'uploadFailed' | 'uploadRetried' }
  | { type: 'tick' | 'revealOver'; index: number }
  /** `fraction` of a second breaks ties. */
  | { type: 'chose'; index: number; letter: string; isRight: boolean; fraction: number }
  | { type: 'message'; message: GameMessage }
  | { type: 'uploaded'; result: DuelResult }

export type DuelEffect =
  | { type: 'send'; message: GameMessage }
  | { type: 'schedule'; delay: number; event: DuelEvent }
  | { type: 'upload' }
  | { type: 'end'; ending: Ending }

type Step = [Duel, ...DuelEffect[]]

export const newDuel = (setup: DuelSetup): Duel => ({
  ...setup,
  phase: 'waiting',
  index: 0,
  secondsLeft: QUESTION_SECONDS,
  chosen: {},
  progress: [],
  hasOpponentMissed: false,
})

export const isAsking = ({ phase }: Duel) => phase === 'open' || phase === 'answered'

const isLastQuestion = ({ index, questionIds }: Duel) => index >= questionIds.length - 1

/** Nothing that either player does changes the winner any more. */
export const isDecided = (duel: Duel) =>
  duel.phase === 'revealing' ? isLastQuestion(duel) : duel.phase !== 'waiting' && !isAsking(duel)

export function resultFor(me: string, { winInfo, loseInfo }: MatchResult): DuelResult {
  const isWin = winInfo.userCode === me
  const [mine, theirs] = isWin ? [winInfo, loseInfo] : [loseInfo, winInfo]
  return { isWin, myLevel: mine.myLevel, score: mine.score, opponentScore: theirs.score }
}

const send = (message: GameMessage): DuelEffect => ({ type: 'send', message })
const schedule = (delay: number, event: DuelEvent): DuelEffect => ({ type: 'schedule', delay, event })
const nextTick = (index: number) => schedule(1000, { type: 'tick', index })

const openQuestion = (duel: Duel, index: number): Step => [
  {
    ...duel,
    phase: index in duel.chosen ? 'answered' : 'open',
    index,
    secondsLeft: QUESTION_SECONDS,
    hasOpponentMissed: false,
  },
  nextTick(index),
]

const submit = (duel: Duel, message: GameMessage): Step => [
  { ...duel, phase: 'answered', unconfirmed: message },
  send(message),
]

const end = (duel: Duel, ending: Ending, ...effects: DuelEffect[]): Step => [
  { ...duel, phase: 'ended', ending, unconfirmed: undefined },
  ...effects,
  { type: 'end', ending },
]

/** The winner uploads. Against a robot the player always does, and wins a tie. */
function decide(duel: Duel): Step {
  const { me, opponent, progress, leaver, isRobot } = duel
  const winner = winnerOf(progress, [me, opponent], leaver) ?? (isRobot ? me : undefined)
  if (!winner) return end(duel, leaver ? 'void' : 'draw')
  const decided = { ...duel, unconfirmed: undefined, result: { isWin: winner === me } }
  if (winner !== me && !isRobot) return [{ ...decided, phase: 'awaitingResult' }]
  return [{ ...decided, phase: 'uploading' }, { type: 'upload' }]
}

function leave(duel: Duel): Step {
  if (duel.phase === 'ended') return [duel]
  if (!isDecided(duel)) {
    const lost = { ...duel, leaver: duel.me, result: { isWin: false } }
    return end(lost, 'out', send(exitMessage()), ...(duel.isRobot ? [{ type: 'upload' as const }] : []))
  }
  const [decided, ...effects] = duel.phase === 'revealing' ? decide(duel) : retryUpload(duel)
  return decided.phase === 'ended' ? [decided, ...effects] : end(decided, 'out', ...effects)
}

const retryUpload = (duel: Duel): Step =>
  duel.phase === 'uploadFailed' ? [{ ...duel, phase: 'uploading' }, { type: 'upload' }] : [duel]

/** A result that arrives after the player has left is only kept. */
const showResult = (duel: Duel, result: DuelResult): Step =>
  duel.phase === 'ended' ? [{ ...duel, result }] : end({ ...duel, result }, result.isWin ? 'win' : 'fail')

/** After a cut the decided question may lie ahead of the one on the screen. */
function reveal(duel: Duel, { info, questionIndex: index }: Decision): Step {
  const { publicProgress } = Object(readJson(info)) as { publicProgress?: PkProgress[] }
  const isNews = index >= duel.progress.length && index < duel.questionIds.length
  if (isDecided(duel) || !isNews || !Array.isArray(publicProgress)) return [duel]
  const progress = mergeProgress(duel.progress, publicProgress)
  return [
    { ...duel, phase: 'revealing', index, progress, unconfirmed: undefined },
    schedule(REVEAL_SECONDS * 1000, { type: 'revealOver', index }),
  ]
}

/** After a reload the hub tells what the player had answered wrongly, whatever was tapped since. */
function recallMiss(duel: Duel, index: number): Step {
  const isKnown = duel.unconfirmed && duel.unconfirmed[duel.me] !== true
  if (isKnown || isDecided(duel) || index < duel.progress.length) return [duel]
  const phase = duel.phase === 'open' && index === duel.index ? 'answered' : duel.phase
  return [{ ...duel, phase, chosen: { ...duel.chosen, [index]: '' }, unconfirmed: undefined }]
}

function receive(duel: Duel, message: GameMessage): Step {
  if (message.type === MessageType.NextQuestion) return reveal(duel, Object(message.info))
  // The hub no longer has the match, as after its restart, so it would refuse a result too.
  if (message.type === MessageType.isFinish)
    return duel.phase === 'ended' ? [duel] : end({ ...duel, leaver: duel.me }, 'void')
  if (message.type === MessageType.QuestionAnswered && message.userCode === duel.me)
    return recallMiss(duel, Number(message.questionIndex))
  if (message.userCode !== duel.opponent) return [duel]

  switch (message.type) {
    case MessageType.synchronizeTime:
      return duel.phase === 'waiting' ? [duel, schedule(START_DELAY, { type: 'startDue' })] : [duel]
    case MessageType.QuestionAnswered:
      return [message.questionIndex === duel.index ? { ...duel, hasOpponentMissed: !message[duel.opponent] } : duel]
    case MessageType.EarlyFinish:
      return isDecided(duel) ? [duel] : decide({ ...duel, leaver: duel.opponent })
    case MessageType.loseInfo: {
      const { loseInfo } = Object(message.info) as { loseInfo?: MatchResult }
      return loseInfo?.winInfo && loseInfo.loseInfo ? showResult(duel, resultFor(duel.me, loseInfo)) : [duel]
    }
    default:
      return [duel]
  }
}

/** The whole duel as a pure function. Timed events name their question, so a late one changes nothing. */
export function stepDuel(duel: Duel, event: DuelEvent): Step {
  switch (event.type) {
    case 'entered':
      return [duel, schedule(START_TIMEOUT, { type: 'startDue' }), send(readyMessage(duel.me))]
    case 'startDue':
      return duel.phase === 'waiting' ? openQuestion(duel, 0) : [duel]
    case 'tick':
      if (!isAsking(duel) || event.index !== duel.index) return [duel]
      if (duel.secondsLeft > 0) return [{ ...duel, secondsLeft: duel.secondsLeft - 1 }, nextTick(duel.index)]
      return duel.phase === 'open' ? submit(duel, timeOutMessage(duel)) : [duel]
    case 'chose': {
      if (duel.phase !== 'open' || event.index !== duel.index) return [duel]
      const seconds = QUESTION_SECONDS - duel.secondsLeft + event.fraction
      const chosen = { ...duel.chosen, [duel.index]: event.letter }
      return submit({ ...duel, chosen }, answerMessage(duel, event.isRight, seconds))
    }
    case 'revealOver':
      if (duel.phase !== 'revealing' || event.index !== duel.index) return [duel]
      return isLastQuestion(duel) ? decide(duel) : openQuestion(duel, duel.index + 1)
    case 'message':
      return receive(duel, event.message)
    case 'reconnected':
      if (duel.phase === 'waiting') return [duel, send(readyMessage(duel.me))]
      return duel.unconfirmed ? [duel, send(duel.unconfirmed)] : retryUpload(duel)
    case 'left':
      return leave(duel)
    case 'uploaded':
      return showResult(duel, event.result)
    case 'uploadFailed':
      return [duel.phase === 'uploading' ? { ...duel, phase: 'uploadFailed' } : duel]
    case 'uploadRetried':
      return retryUpload(duel)
  }
}
