/*
 * Tests the points feature through its HTTP endpoints, with a new server for each test. The
 * helpers send requests as one newcomer, and the /test endpoints bring that user's points, draws
 * or stock to a known state. Time is moved by hand, so streaks, reminders and expiry are checked
 * without waiting. Several tests send twenty requests at once to show that limits hold when
 * requests overlap.
 */
import { and, eq } from 'drizzle-orm'
import { beforeEach, expect, test } from 'vitest'
import { systemMessageTypes } from '@contract/notices/systemMessageTypes'
import type { LedgerEntry, OwnedItem, TaskRecord } from '@contract/points'
import { DAY, HOUR, now, setClock } from '../../kernel/clock'
import { countRows } from '../../kernel/database'
import { testServer } from '../../kernel/testServer'
import { STUDENT } from '../account/demoAccounts'
import { bindInviteCode, invitationOf } from '../member/invitations'
import { systemMessages } from '../notices/tables'
import { prizes } from './lottery'

const NEWCOMER = '100000'

/**
 * The helpers below read this variable when they are called, so they reach the server of the
 * running test.
 */
let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => {
  server = await testServer()
})

const send = (path: string, fields?: object, user = NEWCOMER) => server.post(path, user, fields)
const act = (name: string, fields?: object) => send(`/api/VelMora/${name}`, fields)
const read = async (name: string, user = NEWCOMER) => (await server.get(`/api/VelMora/${name}`, user)).data
/**
 * Each key of the values names a test setter, such as points or nextDraw.
 */
const set = (values: object) => server.post('/test/set', undefined, { userCode: NEWCOMER, ...values })
const balance = async () => (await read('GetUserVelMoraInfo')).totalVelMora
/**
 * Asks as another user, because what matters is the frame that others see.
 */
const frame = async () => (await server.get(`/api/Dressing/GetUserAvatarFrame?userCode=${NEWCOMER}`, STUDENT)).imageUrl

/**
 * All requests start before any reply is awaited, so they compete for the same stock, balance or
 * reward. Success is judged by the code in the reply's body.
 */
async function successesOf20(name: string, fields?: object) {
  const replies = await Promise.all(Array.from({ length: 20 }, () => act(name, fields)))
  return replies.filter(({ code }) => code === 200).length
}

/**
 * Returns finished and claimed, in that order: [1, 0] is a task done today whose reward is still
 * waiting.
 */
async function taskCounts(type: number, user = NEWCOMER) {
  const task = ((await read('GetTaskListWithTodayCount', user)) as TaskRecord[]).find((one) => one.taskType === type)!
  return [task.todayFinishedCount, task.todayClaimedCount]
}

// 4 March 2026 is a Wednesday, which pays 5 points and one free draw for signing in. Claiming the
// sign-in task then adds 2, so the ledger, newest first, shows 2 with balance 7 above 5 with
// balance 5.
test('twenty requests at once sign in once and claim once', async () => {
  setClock(new Date(2026, 2, 4, 7).getTime())
  expect(await successesOf20('DailySign')).toBe(1)
  expect(await taskCounts(1)).toEqual([1, 0])
  expect(await successesOf20('ClaimTaskReward', { taskType: 1 })).toBe(1)
  expect(await taskCounts(1)).toEqual([1, 1])
  const { list } = await read('GetVelMoraDetail?year=2026&month=3')
  expect(list.map(({ amount, totalVelMora }: LedgerEntry) => [amount, totalVelMora])).toEqual([
    [2, 7],
    [5, 5],
  ])
  expect(await read('GetUserVelMoraInfo')).toMatchObject({ totalVelMora: 7, lotteryChances: 1 })
  expect((await read('GetVelMoraExpenseDetail?year=2026&month=3')).list).toEqual([])
  expect((await read('GetVelMoraDetail?year=2026&month=2')).list).toEqual([])
})

test('the reminder comes on evenings without a sign-in, until it is switched off', async () => {
  async function remindersAfter(days: number) {
    await server.post('/test/clock', undefined, { advance: days * DAY })
    const isReminder = eq(systemMessages.messageType, systemMessageTypes.signInReminder.number)
    return countRows(systemMessages, and(eq(systemMessages.userCode, NEWCOMER), isReminder))
  }
  setClock(new Date(2026, 2, 4, 9).getTime())
  await act('SetSignReminder', { isEnabled: true })
  await act('DailySign')
  // Each call moves the clock, so the order matters. From 9:00, half a day leads to 21:00 on the
  // signed-in day, which brings no reminder. The next two steps each pass 20:00 on a day without a
  // sign-in, giving 1 and then 2.
  expect([await remindersAfter(0.5), await remindersAfter(1), await remindersAfter(1)]).toEqual([0, 1, 2])
  await act('SetSignReminder', { isEnabled: false })
  expect(await remindersAfter(1)).toBe(2)
})

test('the streak follows local days, and an unclaimed reward lapses at midnight', async () => {
  const signInAt = async (day: number, hour: number) => {
    setClock(new Date(2026, 2, day, hour, 30).getTime())
    return (await act('DailySign')).data.continuousSignDays
  }
  // 23:30 on the 2nd and 0:30 on the 3rd are an hour apart but count as two days. Nothing is
  // signed on the 4th, so the 5th starts again at 1.
  expect([await signInAt(2, 23), await signInAt(3, 0), await signInAt(5, 9)]).toEqual([1, 2, 1])
  const { week } = await read('GetWeekSignCalendar?date=2026-03-05')
  expect(week[0].date).toBe('2026-03-01')
  // The week starts on Sunday the 1st, so the ones stand for the 2nd, 3rd and 5th.
  expect(week.map(({ signed }: { signed: boolean }) => Number(signed)).join('')).toBe('0110100')
  // At the first moment of the 6th the reward of the 5th can no longer be claimed, but the streak
  // is still 1, since signing in today would continue it.
  setClock(new Date(2026, 2, 6).getTime())
  expect((await act('ClaimTaskReward', { taskType: 1 })).code).toBe(202)
  expect((await read('GetUserVelMoraInfo')).continuousSignDays).toBe(1)
})

// Each row gives the limit, the starting state, the endpoint, how many of the twenty succeed and
// the balance left. Item 1 costs 60: a stock of 3 leaves 1000 - 180 = 820, and 130 points pay for
// two, leaving 10. With 2000 points the money would last for 33, yet ten go through and 1400
// remains. A draw costs 10, so 19 points buy one and leave 9.
test.each([
  ['the stock', { points: 1000, stock: { exchangeId: 1, stock: 3 } }, 'ExchangeItem', 3, 820],
  ['the balance', { points: 130 }, 'ExchangeItem', 2, 10],
  ['the daily limit', { points: 2000 }, 'ExchangeItem', 10, 1400],
  ['the free draws', { lotteryChances: 1, nextDraw: 1 }, 'Lottery', 1, 0],
  ['the price of a draw', { points: 19, nextDraw: 2 }, 'LotteryExchange', 1, 9],
])('twenty requests at once stay within %s', async (_limit, state, name, successes, left) => {
  await set(state)
  expect(await successesOf20(name, { exchangeId: 1 })).toBe(successes)
  expect(await balance()).toBe(left)
})

test('prizes are handed over and listed, except those that win nothing', async () => {
  // The chances are percentages, so a change to one prize has to be balanced by another.
  expect(prizes.reduce((sum, { chance }) => sum + chance, 0)).toBe(100)
  await set({ lotteryChances: 5 })
  for (const nextDraw of [1, 2, 4, 5, 7]) {
    await set({ nextDraw })
    expect((await act('Lottery')).data.prizeId).toBe(nextDraw)
  }
  // Five chances are used by five draws, so the one that is left was won by drawing.
  expect(await read('GetUserVelMoraInfo')).toMatchObject({ totalVelMora: 20, lotteryChances: 1 })
  // With two to a page, a single prize on page 2 means that three of the five draws are listed.
  expect(await read('GetMyPrizes?pageNumber=2&pageSize=2')).toMatchObject({
    prizes: [{ prizeName: '20 Velmora' }],
    pagination: { totalPages: 2 },
  })
  expect((await server.get('/api/Dressing/MyItems?itemType=', NEWCOMER)).data).toMatchObject([{ exchangeId: 2 }])
})

test('one item of each type is worn and seen by others, until it expires', async () => {
  await set({ points: 500 })
  // An item that is not owned cannot be worn.
  expect((await send('/api/Dressing/SetCurrentItem', { exchangeId: 1 })).code).toBe(202)
  for (const exchangeId of [6, 1, 2]) {
    await act('ExchangeItem', { exchangeId })
    await send('/api/Dressing/SetCurrentItem', { exchangeId })
  }
  const worn: OwnedItem[] = (await server.get('/api/Dressing/CurrentDressing', NEWCOMER)).data
  // Items 1 and 2 are both frames, so wearing 2 takes off 1, while item 6 is headwear and stays
  // on.
  expect(worn.map(({ exchangeId }) => exchangeId)).toEqual([2, 6])
  // With a frame and headwear worn, the address names both layers, and the server has to be able
  // to draw it.
  expect((await server.app.inject(await frame())).headers['content-type']).toContain('image/svg+xml')
  await send('/api/Dressing/RemoveCurrentItem', { exchangeId: 6 })
  expect(await frame()).toBe(worn[0]!.imageUrl)
  setClock(now() + 7 * DAY)
  expect(await frame()).toBe('')
})

test('points that were not spent within a year expire', async () => {
  await set({ points: 100 })
  setClock(now() + 200 * DAY)
  await set({ points: 130 })
  await act('ExchangeItem', { exchangeId: 1 })
  setClock(now() + 166 * DAY)
  // The second setter adds only 30, to bring the balance to 130. The 60 spent come out of the
  // oldest points, so 40 of the first 100 are left to lapse on day 366, and the later 30 stay.
  // Reading twice shows that the lapse is not deducted again.
  expect([await balance(), await balance()]).toEqual([30, 30])
})

test('tasks rise only from what the user does, and the same thing counts once', async () => {
  // An invitation cannot be reported as done by the app itself.
  expect((await act('CompleteTask', { taskType: 5 })).code).toBe(202)

  // Without isLiked the endpoint toggles, so post 1 is liked, unliked and liked again. It still
  // counts once, and with post 2 that makes two, worth 2 points each.
  for (const publishId of [1, 1, 1, 2]) await send('/Publish/SaveLike', { likeType: 1, publishId })
  expect(await taskCounts(6)).toEqual([2, 0])
  expect((await act('ClaimTaskReward', { taskType: 6 })).data.velMoraReward).toBe(4)

  await send('/userSocialInfoController/getUserSocialInfo')
  setClock(now() + HOUR)
  // 1300 seconds hold two full units of ten minutes.
  for (const seconds of [500, 500, 300]) await send('/LevelController/UpdateVideoWatchTime', { seconds })
  expect(await taskCounts(2)).toEqual([2, 0])

  await send('/Publish/SavePublish', { content: '练琴', pngORMp4Type: 'png', isPublished: 1 })
  expect(await taskCounts(8)).toEqual([1, 0])

  bindInviteCode(NEWCOMER, invitationOf(STUDENT).inviteCode)
  // The invitation counts for the student whose code was used, not for the newcomer who entered
  // it.
  expect(await taskCounts(5, STUDENT)).toEqual([1, 0])
  // Of the 104 points, 4 are the claimed like reward. The watching and publishing rewards were not
  // claimed and add nothing.
  expect(await balance()).toBe(104)
})
