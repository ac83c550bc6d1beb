import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { Player, RobotOption, RobotResult } from '@contract/game'
import { userColumn } from '../../kernel/tables'

export const gameLevels = sqliteTable(
  'gameLevels',
  {
    userCode: userColumn(),
    /** Category and section, such as "1-3". */
    plate: text().notNull(),
    myLevel: text().notNull(),
    myScore: integer().notNull(),
    maxScore: integer().notNull(),
    winNub: integer().notNull(),
    loseNub: integer().notNull(),
  },
  (table) => [
    primaryKey({ columns: [table.userCode, table.plate] }),
    index('gameLevels_ranking').on(table.plate, table.myScore),
  ],
)

/** One row per match and player. */
export const gameBattles = sqliteTable(
  'gameBattles',
  {
    ID: integer().primaryKey(),
    userCode: userColumn(),
    plate: text().notNull(),
    isWin: text({ enum: ['1', '-1'] }).notNull(),
    score: integer().notNull(),
    doQuestionTimeLong: text().notNull(),
    createdAt: integer().notNull(),
  },
  (table) => [index('gameBattles_player').on(table.userCode, table.plate)],
)

/** A player's latest match against each robot. The phone referees it, so it goes on while the server restarts. */
export const robotMatches = sqliteTable(
  'robotMatches',
  {
    userCode: userColumn(),
    robotCode: text().notNull(),
    plate: text().notNull(),
    robot: text({ mode: 'json' }).$type<Player & RobotOption>().notNull(),
    questionIds: text({ mode: 'json' }).$type<number[]>().notNull(),
    startedAt: integer().notNull().default(0),
    /** When the player left it or looked for the next one; its result may still come. */
    closedAt: integer(),
    hasLeft: integer({ mode: 'boolean' }).notNull().default(false),
    result: text({ mode: 'json' }).$type<RobotResult>(),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.robotCode] })],
)
