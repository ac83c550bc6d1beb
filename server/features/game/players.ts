/*
 * Keeps each player's level on each plate, in one row per player and plate, along with a log of
 * finished duels. Reading a level never writes: a player without a row is given a fresh standing.
 * Counting a duel reads the level, lets the rules in levels move it, saves it, logs the battle and
 * reports to the tasks.
 */
import { and, eq } from 'drizzle-orm'
import type { LevelInfo, PlayerResult } from '@contract/game'
import { nameOf } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { defineTestSetter } from '../../kernel/testControls'
import { iconOf } from '../avatar/avatars'
import { countForTask } from '../points/tasks'
import { standingAfter, standingAt } from './levels'
import { plateOf } from './plates'
import { gameBattles, gameLevels } from './tables'

type Level = typeof gameLevels.$inferSelect

/**
 * Without a row the player stands at dan 1 with 0 of 20 points; the row first appears when a level
 * is saved.
 */
const levelOf = (userCode: string, plate: string): Level =>
  db
    .select()
    .from(gameLevels)
    .where(and(eq(gameLevels.userCode, userCode), eq(gameLevels.plate, plate)))
    .get() ?? { userCode, plate, ...standingAt(0), winNub: 0, loseNub: 0 }

const saveLevel = (level: Level) =>
  db
    .insert(gameLevels)
    .values(level)
    .onConflictDoUpdate({ target: [gameLevels.userCode, gameLevels.plate], set: level })
    .run()

defineTestSetter('gameLevel', (userCode, level: Partial<Level>) =>
  saveLevel({ ...levelOf(userCode, plateOf()), ...level }),
)

export function playerOf(userCode: string, plate: string): LevelInfo {
  const { myLevel, myScore, maxScore, winNub, loseNub } = levelOf(userCode, plate)
  // With no wins this stays 0, which also avoids 0 / 0 for a newcomer; 2 wins and 1 loss give
  // "67".
  const winRate = String(winNub && Math.round((100 * winNub) / (winNub + loseNub)))
  return {
    userCode,
    nickname: nameOf(userCode),
    icon: iconOf(userCode),
    myLevel,
    myScore,
    maxScore,
    winNub,
    loseNub,
    winRate,
  }
}

interface FinishedDuel {
  plate: string
  isWin: boolean
  /** "M:SS" */
  gameTime: string
}

/** Runs once per player for every duel that counts, against a person or a robot. */
export function countFinishedDuel(userCode: string, { plate, isWin, gameTime }: FinishedDuel): PlayerResult {
  const before = levelOf(userCode, plate)
  const after = standingAfter(before, isWin)
  // Each call counts again, so callers keep the first result and return that for a repeated
  // upload.
  saveLevel({ ...before, ...after, winNub: before.winNub + Number(isWin), loseNub: before.loseNub + Number(!isWin) })
  // The score is the real change, not the nominal one: a loss at 2 points stops at 0 and is logged
  // as -2, not -3.
  const battle = { userCode, isWin: isWin ? ('1' as const) : ('-1' as const), score: after.myScore - before.myScore }
  const { lastInsertRowid } = db
    .insert(gameBattles)
    .values({ ...battle, plate, doQuestionTimeLong: gameTime, createdAt: now() })
    .run()
  countForTask(userCode, 'compete', `duel ${lastInsertRowid}`)
  return { ...battle, myLevel: after.myLevel }
}
