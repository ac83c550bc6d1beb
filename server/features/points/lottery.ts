/*
 * Holds the prize board and carries out a draw. pickPrize chooses by chance, unless a test has
 * fixed the user's next prize, and draw credits points, free draws or an item and records the win.
 * Payment is not taken here; callers must do that before calling draw.
 */
import { randomInt } from 'node:crypto'
import type { DrawResult, LotteryPrize } from '@contract/points'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { onReset } from '../../kernel/reset'
import { addFreeDraws } from './accounts'
import { grantItem } from './dressing'
import { addPoints } from './ledger'
import { picturePath } from './pictures'
import { wonPrizes } from './tables'

interface Prize extends LotteryPrize {
  /** In per cent. */
  chance: number
  /**
   * These three fields decide what draw hands over; prizeType does not.
   */
  points?: number
  freeDraws?: number
  exchangeId?: number
}

const prizeTypes = { nothing: 1, points: 2, freeDraws: 3, item: 4 }

const prize = (prizeId: number, type: keyof typeof prizeTypes, prizeName: string, picture: string) => ({
  prizeId,
  prizeType: prizeTypes[type],
  prizeName,
  imageUrl: picturePath(picture),
})

const CREDITED = '已存入你的Velmora余额'
/**
 * The text promises 7 days, so it must change together with ITEM_LIFETIME in dressing.ts.
 */
const IN_WARDROBE = '已放入“我的装扮”，7天内有效'

/** Clockwise from the board's top left corner. */
export const prizes: Prize[] = [
  { ...prize(3, 'points', '5 Velmora', 'coin'), chance: 30, points: 5, description: CREDITED },
  { ...prize(7, 'item', '樱花头像框', 'blossoms'), chance: 4, exchangeId: 2, description: IN_WARDROBE },
  { ...prize(1, 'nothing', '谢谢参与', 'smile'), chance: 20, description: '好运正在路上' },
  { ...prize(4, 'points', '20 Velmora', 'coins'), chance: 14, points: 20, description: CREDITED },
  { ...prize(5, 'freeDraws', '再抽一次', 'ticket'), chance: 12, freeDraws: 1, description: '获得1次免费抽奖机会' },
  { ...prize(8, 'item', '小皇冠', 'crownPrize'), chance: 3, exchangeId: 10, description: IN_WARDROBE },
  { ...prize(2, 'nothing', '再接再厉', 'clover'), chance: 15, description: '差一点点，下次一定' },
  { ...prize(6, 'points', '100 Velmora', 'chest'), chance: 2, points: 100, description: CREDITED },
]

/** The prize id of a user's next draw, set by the test controls. */
export const nextDraws = new Map<string, number>()
onReset(() => nextDraws.clear())

function pickPrize(userCode: string) {
  const fixed = prizes.find(({ prizeId }) => prizeId === nextDraws.get(userCode))
  // A fixed prize serves one draw only.
  nextDraws.delete(userCode)
  // Each chance is taken off the roll until it drops below 0: a roll of 33 becomes 3 after the
  // first prize (30) and -1 after the second (4), which wins. The chances must add up to 100, or a
  // roll of 99 could find no prize.
  let roll = randomInt(100)
  return fixed ?? prizes.find(({ chance }) => (roll -= chance) < 0)!
}

/** Draws a prize and hands it over. */
export function draw(userCode: string): DrawResult {
  const { prizeId, prizeType, prizeName, imageUrl, points = 0, freeDraws, exchangeId } = pickPrize(userCode)
  if (points) addPoints(userCode, points, '抽奖奖励', prizeName)
  if (freeDraws) addFreeDraws(userCode, freeDraws)
  if (exchangeId) grantItem(userCode, exchangeId)
  // Points and free draws are recorded as well as items; only the blanks leave no row.
  if (prizeType !== prizeTypes.nothing)
    db.insert(wonPrizes).values({ userCode, prizeName, imageUrl, createdAt: now() }).run()
  return { prizeId, prizeName, imageUrl, velMoraReward: points }
}
