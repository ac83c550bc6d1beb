/*
 * Covers the calendar grid, the lottery light and board, the task states and the daily ledger
 * sums. The inputs are plain objects, so no store or server is involved.
 */
import { expect, test } from 'vitest'
import type { LedgerEntry, LotteryPrize } from '@contract/points'
import { generateMonthCalendarMatrix } from './calendar'
import { groupByDay } from './ledger'
import { displayPrizes, lightSteps, outcomeOf } from './lottery'
import { taskStateOf } from './tasks'

// February 2026 starts on a Sunday and fills four rows exactly. August starts on a Saturday: 6
// empty cells and 31 days make 37, so six rows are needed and 5 cells stay empty at the end.
test.each([
  [2, 4, 0, 0],
  [8, 6, 6, 5],
  [1, 5, 4, 0],
])('month %i of 2026 has %i rows, %i empty cells before its days and %i after', (month, rows, before, after) => {
  const signedDay = { date: `2026-0${month}-07`, signed: true, hasLottery: false, reward: 10 }
  // The second entry lies in none of the tested months and must not turn up in the grid.
  const matrix = generateMonthCalendarMatrix(2026, month, [signedDay, { ...signedDay, date: '2026-03-08' }])
  const cells = matrix.flat()
  expect([matrix.length, cells.findIndex(Boolean), [...cells].reverse().findIndex(Boolean)]).toEqual([
    rows,
    before,
    after,
  ])
  // The 7th stands six cells after the 1st, wherever the month begins.
  expect(cells.filter((day) => day?.signed)).toEqual([cells[before + 6]])
})

// After 19 steps the light has slowed enough to stop, and 19 % 8 is cell 3. Each cell further on
// costs one more step, 40 ms slower than the last: 280 ms to cell 4, then 320 to cell 5.
test.each([
  [3, 19, 2220],
  [4, 20, 2500],
  [5, 21, 2820],
  [6, 22, 3180],
  [7, 23, 3580],
  [0, 24, 4020],
  [1, 25, 4500],
  [2, 26, 5020],
])('the light stops on cell %i after %i steps and %i ms', (target, count, time) => {
  const steps = lightSteps(target)
  expect([steps.at(-1)!.cell, steps.length, steps.reduce((sum, { delay }) => sum + delay, 0)]).toEqual([
    target,
    count,
    time,
  ])
})

test('the board is filled up to eight, and only the prizes 1 and 2 win nothing', () => {
  const prize = (prizeId: number) => ({ prizeId, prizeName: '一等奖', imageUrl: '', velMoraReward: 0 })
  const board = displayPrizes([5, 2, 9].map(prize) as unknown as LotteryPrize[])
  expect(board.map(({ prizeId }) => prizeId).join()).toBe('5,2,9,empty-3,empty-4,empty-5,empty-6,empty-7')
  expect(outcomeOf(prize(2), board)).toMatchObject({ cell: 1, prize: { isWin: false, description: '谢谢参与' } })
  const unknown = outcomeOf(prize(12), board)
  expect(unknown.prize.isWin).toBe(true)
  // Prize 12 is not on the board, so its cell is random; all that can be checked is that it
  // exists.
  expect(board[unknown.cell]).toBeDefined()
})

// A limit of 0 means no limit, so five finished and claimed tasks leave the state open.
test.each([
  [3, 1, 0, 0, 'claimable'],
  [3, 5, 5, 0, 'open'],
  [1, 1, 0, 1, 'claimable'],
  [3, 3, 2, 3, 'claimable'],
  [3, 3, 3, 3, 'completed'],
  [1, 1, 1, 3, 'signIn'],
  [3, 1, 1, 3, 'open'],
])(
  'type %i, finished %i, claimed %i, limit %i is %s',
  (taskType, todayFinishedCount, todayClaimedCount, dailyLimit, state) => {
    expect(taskStateOf({ taskType, todayFinishedCount, todayClaimedCount, dailyLimit })).toBe(state)
  },
)

test('the ledger sums each day, the newest first', () => {
  const entry = (createTime: string, amount: number) => ({ createTime, amount }) as LedgerEntry
  // Two entries lie a minute either side of midnight, and the two of March 1st are not adjacent,
  // yet they add up to 7.
  const entries = [entry('2026-03-01 23:59:00', 5), entry('2026-03-02 00:01:00', -10), entry('2026-03-01 08:00:00', 2)]
  expect(groupByDay(entries)).toMatchObject([
    { date: '2026-03-02', income: 0, expense: 10 },
    { date: '2026-03-01', income: 7, expense: 0 },
  ])
})
