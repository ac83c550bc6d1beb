/*
 * Serves a creator's dashboard: the summary, the index trend, daily reactions and the indicators
 * of one course or all of them. Ranges sent by the client pass checkedRange before activity is
 * queried. Totals and daily rows come from the activity functions, and the rates module turns them
 * into percentages and averages. The scope restricts the figures to the requesting user as author,
 * and for a single course its ownership is checked first.
 */
import { eq, sum } from 'drizzle-orm'
import contract, { type DateRange, type IndicatorDetails } from '@contract/creator/statistics'
import { db } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { findCourse } from '../courses/access'
import { courses } from '../courses/tables'
import { localDate } from '../points/dates'
import { addDays, dailyActivity, lengthOf, sumActivity, totalActivity, type Scope } from './activity'
import { changeRate, rate, ratio } from './rates'
import { indexTrendOf, teacherIndexOf } from './teacherIndex'

const MAX_DAYS = 400
const FIRST_DATE = '2000-01-01'

function checkedRange({ startDate, endDate }: DateRange) {
  const range = { startDate, endDate }
  const length = lengthOf(range)
  // Comparing the dates as text works because year, month and day stand in that order with fixed
  // widths. Both ends count, so a single day has length 1.
  return startDate >= FIRST_DATE && length >= 1 && length <= MAX_DAYS ? range : refuse('日期范围不正确')
}

/**
 * An author without courses gives a null sum, which becomes 0.
 */
const playsOf = (author: string) =>
  Number(
    db
      .select({ total: sum(courses.plays) })
      .from(courses)
      .where(eq(courses.author, author))
      .get()!.total,
  )

function indicatorsOf(scope: Scope, range: DateRange): IndicatorDetails {
  const { startDate } = range
  const current = totalActivity(scope, range)
  // The former period is equally long and ends the day before the range starts: for 8 to 14 March
  // the length is 7, so it runs from 1 to 7 March.
  const former = totalActivity(scope, {
    startDate: addDays(startDate, -lengthOf(range)),
    endDate: addDays(startDate, -1),
  })
  // Play time per viewer is in seconds and uses ratio, since rate would cut it off at 100. With no
  // viewers or plays the result is 0 rather than a division by zero.
  return {
    validPlayCount: current.validPlays,
    validPlayChangeRate: changeRate(current.validPlays, former.validPlays),
    activeUsersCount: current.viewers,
    activeUsersChangeRate: changeRate(current.viewers, former.viewers),
    averagePlayTime: ratio(current.seconds, current.viewers),
    totalPlayTimeChangeRate: changeRate(current.seconds, former.seconds),
    completionRate: rate(current.completions, current.plays),
    completePlayChangeRate: changeRate(current.completions, former.completions),
    replayRate: rate(current.replays, current.plays),
    replayCountChangeRate: changeRate(current.replays, former.replays),
    dailyData: dailyActivity(scope, range).map((day) => ({
      Date: day.date,
      // The app draws this one as a rate.
      ValidPlayCount: rate(day.validPlays, day.plays),
      ActiveUsersCount: day.viewers,
      AveragePlayTime: ratio(day.seconds, day.viewers),
      LikeRate: rate(day.likes, day.plays),
      CompletionRate: rate(day.completions, day.plays),
      ReplayRate: rate(day.replays, day.plays),
    })),
  }
}

export default implement(contract, {
  'POST /openPlatformController/GetUserStatsSummary': ({ user: { userCode: author } }) => {
    // Read once, so that both ranges below meet at the same day even if midnight passes meanwhile.
    const date = localDate()
    const scope = { author, withPosts: true }
    // Stops at yesterday so that nothing is counted twice when today's comments are added below.
    // Likes and followers are sent as two separate parts instead.
    const before = totalActivity(scope, { startDate: FIRST_DATE, endDate: addDays(date, -1) })
    const today = totalActivity(scope, { startDate: date, endDate: date })
    return ok({
      plays: { historical: playsOf(author), dailyNew: today.plays },
      comments: { historical: before.comments + today.comments, dailyNew: today.comments },
      likes: { beforeToday: before.likes, todayNew: today.likes },
      followers: { beforeToday: before.fans, todayNew: today.fans },
      ...teacherIndexOf(author),
    })
  },

  'POST /openPlatformController/GetNumberDataInfo': ({ fields, user }) =>
    ok(indexTrendOf(user.userCode, checkedRange(fields))),

  'GET /openPlatformController/GetDatalargeCapitalization': ({ fields, user }) => {
    const days = dailyActivity({ author: user.userCode }, checkedRange(fields))
    // Adding up the rows already fetched makes the totals agree with the daily data sent beside
    // them.
    const { plays, comments, likes, shares } = sumActivity(days)
    return ok({
      totalStatistics: { playCount: plays, commentCount: comments, likeCount: likes, shareCount: shares },
      dailyData: days.map((day) => ({
        Date: day.date,
        PlayCount: day.plays,
        CommentCount: day.comments,
        LikeCount: day.likes,
        ShareCount: day.shares,
      })),
    })
  },

  'GET /openPlatformController/GetStatistics': ({ fields, user }) =>
    ok(indicatorsOf({ author: user.userCode }, checkedRange(fields))),

  'GET /openPlatformController/GetCourseStatistics': ({ fields, user: { userCode: author } }) => {
    // A course that findCourse does not return gives undefined here and is refused like somebody
    // else's. Without this check the scope would combine the user with a course of another author.
    if (findCourse(fields.courseID, author)?.author !== author) refuse('只能查看自己课程的数据', 202)
    return ok(indicatorsOf({ author, courseId: fields.courseID }, checkedRange(fields)))
  },
})
