/*
 * Handles the daily sign-in, its reminder, calendars and statistics. A sign-in is one row per user
 * and date, and the insert itself decides whether the day is still open. Only then are points,
 * free draws and task progress credited. The calendars and the streak are worked out from the
 * stored dates.
 */
import dayjs from 'dayjs'
import { signInContract, type SignDay } from '@contract/points'
import { db } from '../../../kernel/database'
import { implement, ok, refuse } from '../../../kernel/endpoint'
import { addFreeDraws } from '../accounts'
import { datesFrom, localDate } from '../dates'
import { addPoints } from '../ledger'
import { setSignInReminder } from '../signInReminder'
import { signedDatesOf, signInsOf, signRewardOn, streakOf } from '../signIns'
import { signIns } from '../tables'
import { countForTask } from '../tasks'

/**
 * Dates not signed, including future ones, also show the reward that signRewardOn gives for them.
 */
function calendarOf(userCode: string, dates: string[]) {
  const signedDates = signedDatesOf(userCode)
  return dates.map((date): SignDay => {
    const { velMoraReward, lotteryChance } = signRewardOn(date)
    return { date, signed: signedDates.has(date), hasLottery: lotteryChance > 0, reward: velMoraReward }
  })
}

export default implement(signInContract, {
  'POST /api/VelMora/DailySign': ({ user: { userCode } }) => {
    // Read once, so the sign-in and the task progress fall on the same day even around midnight.
    const date = localDate()
    const reward = signRewardOn(date)
    const { changes } = db
      .insert(signIns)
      .values({ userCode, date, ...reward })
      .onConflictDoNothing()
      .run()
    // No changed row means that today's sign-in already exists. This has to stop the request
    // before the credits below, or a repeated call would be paid again.
    if (!changes) refuse('今日已签到', 202)
    addPoints(userCode, reward.velMoraReward, '每日签到')
    addFreeDraws(userCode, reward.lotteryChance)
    countForTask(userCode, 'signIn', date)
    // The dates are read after the insert, so the streak includes today.
    return ok({ ...reward, continuousSignDays: streakOf(signedDatesOf(userCode)) }, '签到成功')
  },
  'POST /api/VelMora/SetSignReminder': ({ fields, user }) => {
    setSignInReminder(user.userCode, fields.isEnabled)
    return ok()
  },
  'GET /api/VelMora/GetSignCalendar': ({ fields: { year, month }, user }) => {
    // The request counts months from 1, Date from 0.
    const first = dayjs(new Date(year, month - 1))
    return ok(calendarOf(user.userCode, datesFrom(first, first.daysInMonth())))
  },
  'GET /api/VelMora/GetWeekSignCalendar': ({ fields, user }) =>
    ok({ week: calendarOf(user.userCode, datesFrom(dayjs(fields.date).day(0), 7)) }),
  'GET /api/VelMora/GetSignInStats': ({ user }) => {
    const signRecords = signInsOf(user.userCode)
    // The total adds up the rewards stored with the sign-ins, not what signRewardOn would give
    // now.
    return ok({
      signRecords,
      continuousSignDays: streakOf(new Set(signRecords.map(({ date }) => date))),
      totalSignDays: signRecords.length,
      totalSignVelMora: signRecords.reduce((sum, { velMoraReward }) => sum + velMoraReward, 0),
    })
  },
})
