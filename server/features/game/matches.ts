import { randomUUID } from 'node:crypto'
import { MINUTE, now } from '../../kernel/clock'
import { refuse } from '../../kernel/endpoint'
import { defineJob } from '../../kernel/jobs'
import { onReset } from '../../kernel/reset'
import { createMatch, type Match, type Tell } from './match'

/** A finished match stays this long for a player who is still cut off, or who repeats the upload. */
const KEEP_FINISHED = 10 * MINUTE

const matches = new Map<string, Match>()
/** The id of each player's latest match. */
const latest = new Map<string, string>()
onReset(() => [matches, latest].forEach((map) => map.clear()))

export const matchOf = (userCode: string) => matches.get(latest.get(userCode) ?? '')

const scheduleCheck = defineJob('duelDeadline', (id) => {
  const match = matches.get(id)
  if (!match) return
  if (match.nextDeadline() === undefined) return forget(id, match)
  match.checkDeadlines()
  reschedule(id, match)
})

const reschedule = (id: string, match: Match): void => scheduleCheck(id, match.nextDeadline() ?? now() + KEEP_FINISHED)

function forget(id: string, { players }: Match) {
  matches.delete(id)
  for (const player of players) if (latest.get(player) === id) latest.delete(player)
}

export function startMatch(plate: string, players: [string, string], questionIds: number[], tell: Tell) {
  const id = randomUUID()
  // A late result must not reach a player who is already in the next match.
  const match = createMatch(plate, players, questionIds, (to, message) => latest.get(to) === id && tell(to, message))
  matches.set(id, match)
  for (const player of players) latest.set(player, id)
  reschedule(id, match)
  return match
}

/** Runs `change` on the player's latest match, if there is one, and keeps its next deadline scheduled. */
export function updateMatch<Result>(userCode: string, change: (match: Match) => Result) {
  const match = matchOf(userCode)
  if (!match) return undefined
  const deadline = match.nextDeadline()
  const result = change(match)
  if (match.nextDeadline() !== deadline) reschedule(latest.get(userCode)!, match)
  return result
}

/**
 * Only the player whom the hub saw win can have the match counted, also from the next match. A repeated upload gets the
 * same result.
 */
export const countWonMatch = (userCode: string, gameTime: string) =>
  [...matches.values()].findLast((match) => match.isWinner(userCode))?.count(gameTime) ??
  refuse('没有可以结算的对局', 202)
