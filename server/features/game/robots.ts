import type { Player, RobotOption, RobotResult } from '@contract/game'
import { MessageType, type GameMessage } from '@contract/game/messages'
import { refuse } from '../../kernel/endpoint'
import { pick } from '../../kernel/random'
import { onReset } from '../../kernel/reset'
import { artworkPath } from '../../media/pictures/artwork'
import { POINTS } from './levels'
import { countFinishedDuel, playerOf } from './players'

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

/** The phone referees these matches; the server knows that one was handed out, and whether the player left it. */
interface RobotMatch {
  plate: string
  robot: Player & RobotOption
  questionIds: number[]
  hasLeft?: true
  result?: RobotResult
}

const robotMatches = new Map<string, RobotMatch>()
onReset(() => robotMatches.clear())

export const forgetRobotMatch = (userCode: string) => robotMatches.delete(userCode)

export function leaveRobotMatch(userCode: string) {
  const match = robotMatches.get(userCode)
  if (match) match.hasLeft = true
}

/** The lobby repeats its request until the answer arrives, so an open match is announced again. */
export function startRobotMatch(userCode: string, plate: string, questionIds: number[]): GameMessage {
  let match = robotMatches.get(userCode)
  if (!match || match.result || match.hasLeft) {
    const { myLevel } = playerOf(userCode, plate)
    match = { plate, questionIds, robot: { ...pick(robots), myLevel, ...robotOptionFor(myLevel) } }
    robotMatches.set(userCode, match)
  }
  return { type: MessageType.BackRobot, vsUserInfo: JSON.stringify(match.robot), info: match.questionIds.join(',') }
}

/** A repeated upload gets the same result. */
export function countRobotMatch(userCode: string, robotUserCode: string, claimsWin: boolean, gameTime: string) {
  const match = robotMatches.get(userCode)
  if (match?.robot.userCode !== robotUserCode) refuse('没有找到这场对局', 202)
  const isWin = claimsWin && !match.hasLeft
  return (match.result ??= {
    ...countFinishedDuel(userCode, { plate: match.plate, isWin, gameTime }),
    robotScore: isWin ? POINTS.loss : POINTS.win,
  })
}
