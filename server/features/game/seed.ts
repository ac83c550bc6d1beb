/*
 * Fills the level and battle tables with demo data for the default plate. The two demo accounts
 * get levels and battle logs derived from the same win and loss strings, so their totals agree;
 * the other accounts get levels only.
 */
import { minutesAndSeconds } from '@contract/durations'
import { MINUTE, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { otherStudents, otherTeachers, STUDENT, TEACHER } from '../account/demoAccounts'
import { POINTS, standingAt } from './levels'
import { plateOf } from './plates'
import { gameBattles, gameLevels } from './tables'

const plate = plateOf()

/** Wins and losses, oldest first. */
const histories = { [STUDENT]: 'WWLWWWLWLWWLWWWLWLWWLWW', [TEACHER]: 'WWWLWWWWLWWW' }

/**
 * Paired by position with the other students, then the other teachers, so those lists together
 * need at least 14 accounts.
 */
const otherWins = [168, 131, 112, 84, 66, 51, 37, 14, 95, 44, 25, 19, 9, 6]

/**
 * 16 wins and 7 losses make 80 - 21 = 59 points, which is dan 3 of up to 90.
 */
const level = (userCode: string, winNub: number, loseNub: number) => ({
  userCode,
  plate,
  winNub,
  loseNub,
  ...standingAt(winNub * POINTS.win + loseNub * POINTS.loss),
})

/**
 * Battles lie 677 minutes apart, and the newest is three such steps old. Durations vary between 72
 * and 166 seconds, yet are the same on every run.
 */
const battles = (userCode: string, history: string) =>
  [...history].map((outcome, place) => ({
    userCode,
    plate,
    isWin: outcome === 'W' ? ('1' as const) : ('-1' as const),
    score: outcome === 'W' ? POINTS.win : POINTS.loss,
    doQuestionTimeLong: minutesAndSeconds(72 + ((place * 37) % 95)),
    createdAt: now() - (history.length + 2 - place) * 677 * MINUTE,
  }))

export default function seed() {
  // Splitting leaves one piece more than there are matches: "WWL" split at "W" gives three pieces,
  // so 2.
  const timesIn = (history: string, outcome: string) => history.split(outcome).length - 1
  const demos = Object.entries(histories)
  const others = [...otherStudents, ...otherTeachers]
  db.insert(gameLevels)
    .values([
      ...demos.map(([userCode, history]) => level(userCode, timesIn(history, 'W'), timesIn(history, 'L'))),
      ...otherWins.map((wins, place) => level(others[place]!.userCode, wins, Math.floor(wins / 3))),
    ])
    .run()
  db.insert(gameBattles)
    .values(demos.flatMap(([userCode, history]) => battles(userCode, history)))
    .run()
}
