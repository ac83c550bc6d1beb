/*
 * Drives the velmora store through sign-in, tasks, lottery, exchange and restoring, with the
 * points balance as the thread between the steps. Each store gets a Pinia of its own, and
 * `loadedStore` fixes the starting values that the expected sums build on.
 */
import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { dayjs } from '@/utils/timeUtils'
import { useVelmoraStore } from '.'
import { PRODUCT_STATUS } from './tables'

async function loadedStore() {
  const store = useVelmoraStore(createPinia())
  await store.initVelmoraSystem()
  // Must follow `initVelmoraSystem`, which fills `userGrowth`; the sums below start from these 100
  // points.
  Object.assign(store.userGrowth!, { points: 100, level: 3 })
  store.lotteryData.chances = 0
  return store
}

// A streak of 6 that goes on yields day 7 with two chances and no points; after day 7 or a missed
// day it restarts at day 1 with 10 points.
test.each([
  { daysAgo: 1, streak: 6, day: 7, points: 100, chances: 2 },
  { daysAgo: 1, streak: 7, day: 1, points: 110, chances: 0 },
  { daysAgo: 2, streak: 3, day: 1, points: 110, chances: 0 },
])(
  'a sign-in $daysAgo days after a streak of $streak is day $day, once',
  async ({ daysAgo, streak, day, points, chances }) => {
    const store = await loadedStore()
    Object.assign(store.signInData, {
      continuousDays: streak,
      lastSignInDate: dayjs().subtract(daysAgo, 'day').toISOString(),
    })
    expect(await store.signIn()).toMatchObject({ success: true, day })
    expect(await store.signIn()).toEqual({ success: false, error: '今日已签到' })
    // Read after both calls, so the refused one must have paid nothing.
    expect([store.userGrowth!.points, store.lotteryData.chances]).toEqual([points, chances])
  },
)

test('a task pays once, a draw uses its chance, and the last item sells out; all of it can be restored', async () => {
  const store = await loadedStore()
  const task = Object.assign(store.tasks.weekly![0]!, { rewards: [{ type: 'points', value: 30 }] })
  await store.completeTask({ type: 'weekly', taskId: task.id })
  await store.claimTaskReward(task.id)
  expect(await store.claimTaskReward(task.id)).toMatchObject({ error: '任务未完成，无法领取奖励' })

  store.lotteryData.chances = 1
  vi.spyOn(Math, 'random').mockReturnValueOnce(0.45)
  expect(await store.drawLottery()).toMatchObject({ prize: { name: '20Velmora' } })
  expect(await store.drawLottery()).toMatchObject({ error: '抽奖次数不足' })

  // Price and level equal what the user has: 100 + 30 + 20 = 150 points at level 3.
  const { id: productId } = Object.assign(store.exchangeProducts.service![0]!, {
    price: 150,
    stock: 1,
    requiredLevel: 3,
    status: PRODUCT_STATUS.ONLINE,
  })
  await store.exchangeProduct({ productId })
  // The balance is 0 by now, yet the error names the stock.
  expect(await store.exchangeProduct({ productId })).toMatchObject({ error: '商品已下架或售罄' })

  await store.persistState()
  const restored = useVelmoraStore(createPinia())
  await restored.restoreState()
  expect(restored.transactions.slice(0, 3).map(({ balance }) => balance)).toEqual([0, 150, 130])
})
