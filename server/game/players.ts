import { accountOf } from '../kernel/accounts'
import { perUser } from '../kernel/state'

const standings = perUser('gameLevel', () => ({
  myLevel: '1',
  myScore: 0,
  maxScore: 0,
  winNub: 0,
  loseNub: 0,
  winRate: '0',
}))

/** A player as the game shows him to others. */
export const playerOf = (userCode: string) => ({
  userCode,
  nickname: accountOf(userCode)?.nickname,
  icon: `/userFile/${userCode}/icon/icon.png`,
  ...standings.of(userCode),
})
