/*
 * Serves the prize list, the two ways of paying for a draw, and the user's winnings. Both draw
 * endpoints take the payment first and then call the same draw, which hands over the prize.
 */
import { desc, eq } from 'drizzle-orm'
import { lotteryContract, type DrawCost } from '@contract/points'
import { localTime } from '../../../kernel/clock'
import { countRows, db } from '../../../kernel/database'
import { implement, offsetOf, ok } from '../../../kernel/endpoint'
import { addFreeDraws } from '../accounts'
import { addPoints } from '../ledger'
import { draw, prizes } from '../lottery'
import { wonPrizes } from '../tables'

const DRAW_COST: DrawCost = 10

/**
 * Prize fields are picked one by one, which keeps the chances out of the response.
 */
export default implement(lotteryContract, {
  'GET /api/VelMora/GetAllPrizes': () =>
    ok(
      prizes.map(({ prizeId, prizeName, imageUrl, prizeType, description }) => ({
        prizeId,
        prizeName,
        imageUrl,
        prizeType,
        description,
      })),
    ),
  'POST /api/VelMora/Lottery': ({ user: { userCode } }) => {
    // Refuses when no free draw is left, so nothing is drawn unpaid.
    addFreeDraws(userCode, -1)
    return ok(draw(userCode))
  },
  'POST /api/VelMora/LotteryExchange': ({ user: { userCode } }) => {
    // The cost and any points won are separate ledger entries: winning 5 shows as -10 and then +5.
    // The full cost must be there beforehand.
    addPoints(userCode, -DRAW_COST, '抽奖消费')
    return ok(draw(userCode))
  },
  'GET /api/VelMora/GetMyPrizes': ({ fields: { pageNumber, pageSize }, user }) => {
    const isOwn = eq(wonPrizes.userCode, user.userCode)
    // Counted without the page limit: 21 prizes at 10 a page make 3 pages, and no prizes make 0.
    const total = countRows(wonPrizes, isOwn)
    return ok({
      prizes: db
        .select()
        .from(wonPrizes)
        .where(isOwn)
        .orderBy(desc(wonPrizes.id))
        .limit(pageSize)
        .offset(offsetOf(pageNumber, pageSize))
        .all()
        .map(({ id, prizeName, imageUrl, createdAt }) => ({
          id,
          prizeName,
          imageUrl,
          createTime: localTime(createdAt),
        })),
      pagination: { totalPages: Math.ceil(total / pageSize) },
    })
  },
})
