import type { RobotOption } from '@contract/game'
import { MessageType, type GameMessage } from '@contract/game/messages'
import { judge, timeField, type PkProgress, type Scoreboard } from '@contract/game/referee'
import type { DuelSetup } from './duel'

/** Whether the robot will be right, and after how many seconds. Throws for a robot with unusable settings. */
export function drawRobotAnswer(robot: Partial<RobotOption>, difficulty: number, random: () => number) {
  const [rate, min, max] = [robot[`Difficulty${difficulty}`], robot.answerTimeMin, robot.answerTimeMax].map((value) =>
    parseFloat(String(value)),
  ) as [number, number, number]
  if (!(rate >= 0 && rate <= 100)) throw new Error('数值无效')
  if (!(min < max)) throw new Error('数值错误')
  return { isRight: random() < rate / 100, seconds: Number((min + random() * (max - min)).toFixed(2)) }
}

interface Surroundings {
  robot: Partial<RobotOption>
  /** Hands the player what the hub would have sent. */
  emit: (message: GameMessage) => void
  after: (delay: number, run: () => void) => unknown
  random: () => number
}

/** Plays both the hub and the opponent in a match against a robot. */
export function createRobotReferee(
  { me, opponent, questionIds }: DuelSetup,
  { robot, emit, after, random }: Surroundings,
) {
  let board: Scoreboard = { players: [me, opponent], questionIds, progress: [], index: 0 }

  function answer(player: string, questionIndex: number, isRight: boolean, seconds = 0) {
    const ruling = judge(board, { player, questionIndex, isRight, seconds })
    if (!ruling) return
    board = ruling.board
    if (player !== me) emit({ type: MessageType.QuestionAnswered, userCode: player, questionIndex, [player]: isRight })
    for (const [to, message] of ruling.messages) if (to === me) emit(message)
  }

  return {
    receive(message: GameMessage) {
      const index = Number(message.questionIndex)
      if (message.type === MessageType.synchronizeTime) emit({ ...message, userCode: opponent })
      if (message.type === MessageType.QuestionAnswered) {
        const { publicProgress } = message.info as { publicProgress: PkProgress[] }
        answer(me, index, message[me] === true, Number(publicProgress.at(-1)?.[timeField(me)]))
      }
      if (message.type === MessageType.countdownEnd) for (const player of board.players) answer(player, index, false)
    },
    /** The robot starts to think when the player sees the question. One that can't answer passes. */
    questionShown(index: number, difficulty = 1) {
      try {
        const { isRight, seconds } = drawRobotAnswer(robot, difficulty, random)
        after(seconds * 1000, () => answer(opponent, index, isRight, seconds))
      } catch (error) {
        console.warn(error)
        answer(opponent, index, false)
      }
    },
  }
}
