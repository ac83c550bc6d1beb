import { eq } from 'drizzle-orm'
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

const isOf = (userCode: string) => eq(robotMatches.userCode, userCode)

const robotMatchOf = (userCode: string) => db.select().from(robotMatches).where(isOf(userCode)).get()

export const forgetRobotMatch = (userCode: string) => db.delete(robotMatches).where(isOf(userCode)).run()

export const leaveRobotMatch = (userCode: string) =>
  db.update(robotMatches).set({ hasLeft: true }).where(isOf(userCode)).run()

/** The lobby repeats its request until the answer arrives, so an open match is announced again. */
export function startRobotMatch(userCode: string, plate: string, questionIds: number[]): GameMessage {
  let match = robotMatchOf(userCode)
  if (!match || match.result || match.hasLeft) {
    forgetRobotMatch(userCode)
    const { myLevel } = playerOf(userCode, plate)
    const robot = { ...pick(robots), myLevel, ...robotOptionFor(myLevel) }
    match = db.insert(robotMatches).values({ userCode, plate, questionIds, robot, startedAt: now() }).returning().get()
  }
  return { type: MessageType.BackRobot, vsUserInfo: JSON.stringify(match.robot), info: match.questionIds.join(',') }
}

/** An upload may come late, but never before the questions can have been shown. */
const canBeOver = ({ startedAt, questionIds }: typeof robotMatches.$inferSelect) =>
  now() - startedAt >= shortestDuel(questionIds.length) * SECOND

/** A repeated upload gets the same result. */
export function countRobotMatch(userCode: string, robotUserCode: string, claimsWin: boolean, gameTime: string) {
  const match = robotMatchOf(userCode)
  if (match?.robot.userCode !== robotUserCode) refuse('没有找到这场对局', 202)
  if (match.result) return match.result
  const isWin = claimsWin && !match.hasLeft
  if (isWin && !canBeOver(match)) refuse('对局尚未结束', 202)
  const result = {
    ...countFinishedDuel(userCode, { plate: match.plate, isWin, gameTime }),
    robotScore: isWin ? POINTS.loss : POINTS.win,
  }
  db.update(robotMatches).set({ result }).where(isOf(userCode)).run()
  return result
}
