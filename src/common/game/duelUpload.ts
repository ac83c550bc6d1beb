/*
 * Turns a finished duel into the record that the game interface stores, for matches between people
 * and matches against a robot. Both paths derive each side's figures from the duel's decided
 * questions, so nothing is counted here while the match runs.
 */
import { uploadQuizRecords, uploadRobotQuizRecords } from '@/interface/game'
import { calculatePercentage } from '@/utils/format'
import { tally } from '@contract/game/referee'
import type { Duel, DuelResult } from './duel'

function figuresOf({ progress }: Duel, player: string) {
  const { count, seconds } = tally(progress, player)
  return { seconds, share: calculatePercentage(count, progress.length, true) }
}

/** For the winner of a match between people. */
export function uploadWonMatch(duel: Duel, gameTime: string) {
  // The player goes into the unprefixed winner fields and the opponent into the `lose` ones, so
  // this must run only when `me` has won.
  const [mine, theirs] = [figuresOf(duel, duel.me), figuresOf(duel, duel.opponent)]
  return uploadQuizRecords({
    ...duel.plate,
    correctTimeLong: String(mine.seconds),
    doQuestionTimeLong: gameTime,
    correctDouble: mine.share,
    loseUserCode: duel.opponent,
    loseCorrectTimeLong: String(theirs.seconds),
    loseDoQuestionTimeLong: gameTime,
    loseCorrectDouble: duel.leaver ? '0.00' : theirs.share,
  })
}

export async function uploadRobotMatch(
  duel: Duel,
  gameTime: string,
  robotNub?: string,
): Promise<DuelResult | undefined> {
  const mine = figuresOf(duel, duel.me)
  // `decide` and `leave` both set `result` before they ask for an upload; without one, the match
  // would be sent as lost.
  const counted = await uploadRobotQuizRecords({
    ...duel.plate,
    correctTimeLong: mine.seconds.toFixed(3),
    doQuestionTimeLong: gameTime,
    correctDouble: duel.progress.length ? mine.share : '0',
    isWin: duel.result?.isWin ? '1' : '-1',
    robotUserCode: duel.opponent,
    robotCorrectTimeLong: figuresOf(duel, duel.opponent).seconds.toFixed(3),
    robotDoQuestionTimeLong: gameTime,
    robotNub,
  })
  if (!counted) return undefined
  // The server's verdict replaces the local one.
  return {
    isWin: counted.isWin === '1',
    myLevel: counted.myLevel,
    score: counted.score,
    opponentScore: counted.robotScore,
  }
}
