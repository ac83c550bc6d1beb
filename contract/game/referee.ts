import { MessageType, type Decision, type GameMessage } from './messages'

export const QUESTION_SECONDS = 30
/** How long the phone shows who took a question, before the next one. */
export const REVEAL_SECONDS = 1.2

/** In seconds; nobody can finish so many questions sooner. */
export const shortestDuel = (questions: number) => questions * REVEAL_SECONDS

/** One question of a match. A player's field, named by the user code, says whether the answer was right. */
export interface PkProgress {
  questionBankID: number
  winUserCode?: string
  [field: string]: unknown
}

/** A match as its referee sees it: the hub, or the phone in a match against a robot. */
export interface Scoreboard {
  players: [string, string]
  questionIds: number[]
  progress: PkProgress[]
  /** The open question; past the last one when all are decided. */
  index: number
}

export interface Answer {
  player: string
  questionIndex: number
  /** False also for a time-out. */
  isRight: boolean
  seconds: number
  /** Further fields for the question's record. */
  details?: object
}

export const timeField = (player: string) => `${player}_correctTimeLong`

export const opponentOf = ({ players }: Scoreboard, player: string) => players[players[0] === player ? 1 : 0]

/** Merges records by question, keeping their order; new questions are appended. */
export const mergeProgress = (known: PkProgress[], updates: PkProgress[]) =>
  updates.reduce((merged, record) => {
    const index = merged.findIndex(({ questionBankID }) => questionBankID === record.questionBankID)
    return index < 0 ? [...merged, record] : merged.map((one, at) => (at === index ? { ...one, ...record } : one))
  }, known)

/** The questions that a player took, and the seconds that they cost. */
export function tally(progress: PkProgress[], player: string) {
  const taken = progress.filter(({ winUserCode }) => winUserCode === player)
  return {
    count: taken.length,
    seconds: taken.reduce((sum, record) => sum + Number(record[timeField(player)] ?? 0), 0),
  }
}

/** More questions win, then less time. Who leaves loses, unless the other took nothing. Undefined: nobody wins. */
export function winnerOf(progress: PkProgress[], [one, other]: [string, string], leaver?: string) {
  const countFor = (player: string) => tally(player === leaver ? [] : progress, player)
  const [a, b] = [countFor(one), countFor(other)]
  const lead = a.count - b.count || b.seconds - a.seconds
  return lead ? (lead > 0 ? one : other) : undefined
}

export const hasAnswered = ({ progress, index }: Scoreboard, player: string) => progress[index]?.[player] !== undefined

/** Tells a player how the latest decided question ended, with all questions before it. */
export function decisionFor(board: Scoreboard, player: string): GameMessage {
  const publicProgress = board.progress.slice(0, board.index)
  const info: Decision = {
    info: JSON.stringify({ publicProgress }),
    winUserCode: publicProgress.at(-1)?.winUserCode,
    myScore: tally(publicProgress, player).count,
    toScore: tally(publicProgress, opponentOf(board, player)).count,
    questionIndex: board.index - 1,
  }
  return { type: MessageType.NextQuestion, info }
}

/**
 * A question is decided by the first right answer, or once both have answered. Yields the new board and what to tell
 * whom; undefined for a second answer or one to a question that isn't open.
 */
export function judge(board: Scoreboard, { player, questionIndex, isRight, seconds, details }: Answer) {
  const questionBankID = board.questionIds[board.index]
  if (questionBankID === undefined || questionIndex !== board.index || hasAnswered(board, player)) return undefined

  const opponent = opponentOf(board, player)
  const point = isRight && { winUserCode: player, [timeField(player)]: seconds }
  const progress = mergeProgress(board.progress, [{ ...details, questionBankID, [player]: isRight, ...point }])
  const isDecided = isRight || hasAnswered(board, opponent)
  const next = { ...board, progress, index: board.index + Number(isDecided) }

  const messages: [to: string, message: GameMessage][] = []
  if (isRight) messages.push([opponent, { type: MessageType.beyondMe }])
  if (isDecided) for (const one of board.players) messages.push([one, decisionFor(next, one)])
  return { board: next, messages }
}
