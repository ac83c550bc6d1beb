/*
 * Serves the points overview, the monthly statements and the expiry time of a single income. The
 * three statements share listEntries and differ only in its filter. Balances come from totalsOf,
 * which may itself write an expiry entry, so even these read requests can add a row to the ledger.
 */
import dayjs from 'dayjs'
import { and, desc, eq, gt, gte, lt, type SQL } from 'drizzle-orm'
import { ledgerContract } from '@contract/points'
import { localTime, now } from '../../../kernel/clock'
import { db } from '../../../kernel/database'
import { implement, offsetOf, ok, refuse, type Call } from '../../../kernel/endpoint'
import { levelOf } from '../../profile/level'
import { pointsAccountOf } from '../accounts'
import { localDate } from '../dates'
import { POINTS_LIFETIME, totalsOf } from '../ledger'
import { signedDatesOf, signRewardOn, streakOf } from '../signIns'
import { ledger } from '../tables'
import { todaysTasks } from '../tasks'

const isIncome = gt(ledger.amount, 0)

/**
 * Takes the filter first and returns the endpoint's handler; without a filter, income and expenses
 * are both listed.
 */
const listEntries =
  (filter?: SQL) =>
  ({ fields, user: { userCode } }: Call<(typeof ledgerContract)['GET /api/VelMora/GetVelMoraDetail']>) => {
    // Year and month fall back separately, so a year given alone is combined with the current
    // month.
    const { year = dayjs(now()).year(), month = dayjs(now()).month() + 1, page, pageSize } = fields
    // Runs before the list is read, so that an expiry entry written now can already appear in it.
    const { balance, earned } = totalsOf(userCode)
    // Months count from 1 in the request but from 0 in Date. The end is exclusive, and December
    // works because month 12 rolls over to January of the next year.
    const isInMonth = and(
      gte(ledger.createdAt, new Date(year, month - 1).getTime()),
      lt(ledger.createdAt, new Date(year, month).getTime()),
    )
    const list = db
      .select()
      .from(ledger)
      .where(and(eq(ledger.userCode, userCode), isInMonth, filter))
      .orderBy(desc(ledger.id))
      .limit(pageSize)
      .offset(offsetOf(page, pageSize))
      .all()
      .map(({ id, source, amount, balanceAfter, createdAt, remark }) => ({
        detailId: id,
        source,
        amount,
        totalVelMora: balanceAfter,
        createTime: localTime(createdAt),
        remark,
      }))
    return { ...ok(), data: { list, totalVelMora: balance, sumAllVelMora: earned } }
  }

export default implement(ledgerContract, {
  'GET /api/VelMora/GetUserVelMoraInfo': ({ user }) => {
    const { userCode } = user
    const { freeDraws, signReminder } = pointsAccountOf(userCode)
    const signedDates = signedDatesOf(userCode)
    const today = localDate()
    // What can still be earned today is the sign-in reward, if not yet signed, plus the unclaimed
    // part of the task limits. With a sign-in worth 5 and a task worth 10 claimed once out of 3,
    // that is 5 + 2 * 10 = 25.
    return ok({
      totalVelMora: totalsOf(userCode).balance,
      continuousSignDays: streakOf(signedDates),
      signReminder,
      lotteryChances: freeDraws,
      todayMaxVelMoraLeft: todaysTasks(userCode).reduce(
        (left, task) => left + (task.dailyLimit - task.todayClaimedCount) * task.velMoraReward,
        signedDates.has(today) ? 0 : signRewardOn(today).velMoraReward,
      ),
      level: levelOf(user).myLevel,
    })
  },
  'GET /api/VelMora/GetVelMoraDetail': listEntries(),
  'GET /api/VelMora/GetVelMoraIncomeDetail': listEntries(isIncome),
  'GET /api/VelMora/GetVelMoraExpenseDetail': listEntries(lt(ledger.amount, 0)),
  'GET /api/VelMora/GetVelMoraExpireInfoByDetailId': ({ fields, user }) => {
    // Somebody else's entry and an expense are refused just like an unknown id.
    const isOwn = and(eq(ledger.id, fields.detailId), eq(ledger.userCode, user.userCode), isIncome)
    const { amount, createdAt } = db.select().from(ledger).where(isOwn).get() ?? refuse('没有这条收入记录', 202)
    return ok({ amount, expireTime: localTime(createdAt + POINTS_LIFETIME) })
  },
})
