import { and, desc, eq, isNull } from 'drizzle-orm'
import type { RobotOption } from '@contract/game'
import { MessageType, type GameMessage } from '@contract/game/messages'
import { shortestDuel } from '@contract/game/referee'
import { now, SECOND } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { pick } from '../../kernel/random'
import { artworkPath } from '../../media/pictures/artwork'
import { POINTS } from './levels'
import { countFinishedDuel, playerOf } from './players'
import { robotMatches } from './tables'

const robots = (
  [
    ['琴键小七', 'keys'],
    ['半音阶', 'score'],
    ['弦上月', 'violin'],
    ['竹笛阿青', 'flute'],
    ['咚咚锵', 'drum'],
    ['小号手', 'trumpet'],
  ] as const
).map(([nickname, subject], place) => ({
  userCode: `robot${place + 1}`,
  nickname,
  icon: artworkPath(subject, place, 200, 200),
}))

/** A robot answers faster and better the higher the player's dan. */
export function robotOptionFor(myLevel: string): RobotOption {
  const dan = Number(myLevel)
  const rates = [1, 2, 3, 4, 5].map((difficulty) => [`Difficulty${difficulty}`, 68 + dan * 3 - difficulty * 8])
  return {
    robotNub: myLevel,
    answerTimeMin: 6 - dan * 0.25,
    answerTimeMax: 14 - dan * 0.5,
    ...Object.fromEntries(rates),
  }
}

/** A late result names only its robot, so that one isn't met again for this many matches. */
const MATCHES_WITH_OTHERS = 4

type RobotMatch = typeof robotMatches.$inferSelect

const isAgainst = (userCode: string, robotCode: string) =>
  and(eq(robotMatches.userCode, userCode), eq(robotMatches.robotCode, robotCode))

const close = (userCode: string, hasLeft: boolean) =>
  db
    .update(robotMatches)
    .set({ closedAt: now(), hasLeft })
    .where(and(eq(robotMatches.userCode, userCode), isNull(robotMatches.closedAt), isNull(robotMatches.result)))
    .run()

/** The player looks for the next match, while the result of this one may still be on its way. */
export const closeRobotMatch = (userCode: string) => close(userCode, false)

export const leaveRobotMatch = (userCode: string) => close(userCode, true)

function createRobotMatch(userCode: string, plate: string, questionIds: number[], recent: string[]): RobotMatch {
  const { myLevel } = playerOf(userCode, plate)
  const { userCode: robotCode, ...look } = pick(robots.filter((robot) => !recent.includes(robot.userCode)))
  const robot = { userCode: robotCode, ...look, myLevel, ...robotOptionFor(myLevel) }
  db.delete(robotMatches).where(isAgainst(userCode, robotCode)).run()
  return db
    .insert(robotMatches)
    .values({ userCode, robotCode, plate, questionIds, robot, startedAt: now() })
    .returning()
    .get()
}

/** The lobby repeats its request until the answer arrives, so an open match is announced again. */
export function startRobotMatch(userCode: string, plate: string, questionIds: number[]): GameMessage {
  const known = db
    .select()
    .from(robotMatches)
    .where(eq(robotMatches.userCode, userCode))
    .orderBy(desc(robotMatches.startedAt))
    .all()
  const recent = known.slice(0, MATCHES_WITH_OTHERS).map(({ robotCode }) => robotCode)
  const match =
    known.find(({ closedAt, result }) => closedAt === null && !result) ??
    createRobotMatch(userCode, plate, questionIds, recent)
  return { type: MessageType.BackRobot, vsUserInfo: JSON.stringify(match.robot), info: match.questionIds.join(',') }
}

/** An upload may come late, but never for a match that ended before the questions can have been shown. */
const canBeOver = ({ startedAt, closedAt, questionIds }: RobotMatch) =>
  (closedAt ?? now()) - startedAt >= shortestDuel(questionIds.length) * SECOND

/** A repeated upload gets the same result. */
export function countRobotMatch(userCode: string, robotCode: string, claimsWin: boolean, gameTime: string) {
  const match = db.select().from(robotMatches).where(isAgainst(userCode, robotCode)).get()
  if (!match) refuse('没有找到这场对局', 202)
  if (match.result) return match.result
  const isWin = claimsWin && !match.hasLeft
  if (isWin && !canBeOver(match)) refuse('对局尚未结束', 202)
  const result = {
    ...countFinishedDuel(userCode, { plate: match.plate, isWin, gameTime }),
    robotScore: isWin ? POINTS.loss : POINTS.win,
  }
  db.update(robotMatches).set({ result }).where(isAgainst(userCode, robotCode)).run()
  return result
}
