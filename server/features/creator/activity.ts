/*
 * Counts what happened to an author's courses, and on request posts, by day or over a range of
 * dates. Three readers supply partial rows with a date: seeded figures, recorded course views, and
 * events counted from other tables such as likes, purchases and follows. `sumActivity` adds such
 * rows up, whatever figures each holds. `dailyActivity` groups them by day first, while
 * `totalActivity` adds them all and corrects the viewers, the one figure that can't be summed over
 * days.
 */
import dayjs from 'dayjs'
import { and, between, count, countDistinct, eq, inArray, ne, or, sql, type Column, type SQL } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { DateRange } from '@contract/creator/statistics'
import { db } from '../../kernel/database'
import { coursePurchases, courses } from '../courses/tables'
import { follows } from '../follows/tables'
import { datesFrom, localDate } from '../points/dates'
import { comments, likes, posts, shares } from '../posts/tables'
import { activeDays } from '../profile/tables'
import { courseViews as views, seededCourseDays as seeded } from './tables'

/** A shorter view is not an effective play. */
const VALID_SECONDS = 5

/** An author's courses, or one of them. */
export interface Scope {
  author: string
  courseId?: number
  /** Also counts the reactions to the author's posts. */
  withPosts?: boolean
}

const viewFigures = ['plays', 'validPlays', 'viewers', 'seconds', 'completions', 'replays'] as const
const figures = [...viewFigures, 'likes', 'comments', 'shares', 'orders', 'fans', 'uploads', 'visits'] as const

export type Activity = Record<(typeof figures)[number], number>
type DatedFigures = Partial<Activity> & { date: string }

/**
 * A figure that a row lacks counts as 0, so the result has every figure even for an empty list.
 * Properties that aren't figures, such as the date, are ignored.
 */
export const sumActivity = (parts: Partial<Activity>[]) =>
  Object.fromEntries(
    figures.map((figure) => [figure, parts.reduce((sum, part) => sum + (part[figure] ?? 0), 0)]),
  ) as Activity

export const addDays = (date: string, days: number) => localDate(dayjs(date).add(days, 'day'))

/**
 * Both ends count: from the 1st to the 7th is 6 days apart, but 7 days long.
 */
export const lengthOf = ({ startDate, endDate }: DateRange) => dayjs(endDate).diff(startDate, 'day') + 1

/**
 * SQL's `sum` over no rows is null, which becomes 0 here.
 */
const total = (value: Column | SQL) => sql<number>`coalesce(sum(${value}), 0)`

/**
 * A subquery for use in other conditions. It takes courses in any state, so the orders and plays
 * of a deleted course still count.
 */
const courseIdsIn = ({ author, courseId }: Scope) =>
  db
    .select({ id: courses.id })
    .from(courses)
    .where(and(eq(courses.author, author), courseId === undefined ? undefined : eq(courses.id, courseId)))

/**
 * A work is identified by its type and id together, since a post and a course can share an id.
 */
function isReactionIn(table: typeof likes | typeof comments | typeof shares, scope: Scope) {
  const postIds = db.select({ id: posts.id }).from(posts).where(eq(posts.userCode, scope.author))
  return or(
    and(eq(table.workType, 'course'), inArray(table.workId, courseIdsIn(scope))),
    scope.withPosts ? and(eq(table.workType, 'post'), inArray(table.workId, postIds)) : undefined,
  )
}

/** Each row of these is one event, at the time in the given column. */
const eventSources = (scope: Scope): [keyof Activity, SQLiteTable, Column, SQL | undefined][] => [
  ['likes', likes, likes.createdAt, and(isReactionIn(likes, scope), eq(likes.commentId, 0))],
  ['comments', comments, comments.createdAt, isReactionIn(comments, scope)],
  ['shares', shares, shares.createdAt, isReactionIn(shares, scope)],
  ['orders', coursePurchases, coursePurchases.createdAt, inArray(coursePurchases.courseId, courseIdsIn(scope))],
  ['fans', follows, follows.createdAt, eq(follows.followee, scope.author)],
  ['uploads', courses, courses.publishedAt, eq(courses.author, scope.author)],
  ['uploads', posts, posts.publishedAt, and(eq(posts.userCode, scope.author), ne(posts.state, 'refused'))],
  ['visits', activeDays, activeDays.day, eq(activeDays.userCode, scope.author)],
]

/**
 * Each source gives one row per day with a single figure. Courses and posts both yield `uploads`,
 * which are added up later. Follows, uploads and visits belong to the author as a whole, so a
 * `courseId` in the scope doesn't narrow them.
 */
function eventsByDate(scope: Scope, { startDate, endDate }: DateRange) {
  // From the first moment of the first day to the last millisecond of the last, in local time.
  const [start, end] = [dayjs(startDate).valueOf(), dayjs(endDate).endOf('day').valueOf()]
  return eventSources(scope).flatMap(([figure, table, time, filter]) => {
    // SQLite expects seconds, the columns hold milliseconds. The local day matters because it must
    // equal the keys in `dailyActivity`: 23:30 UTC on the 1st belongs to the 2nd at UTC+8.
    const date = sql<string>`date(${time} / 1000, 'unixepoch', 'localtime')`
    return db
      .select({ date, events: count() })
      .from(table)
      .where(and(filter, between(time, start, end)))
      .groupBy(date)
      .all()
      .map((row): DatedFigures => ({ date: row.date, [figure]: row.events }))
  })
}

const isViewIn = (scope: Scope, { startDate, endDate }: DateRange) =>
  and(inArray(views.courseId, courseIdsIn(scope)), between(views.date, startDate, endDate))

/**
 * Effective plays count rows, not plays: a row with 3 plays and 12 seconds adds 3 plays, 1
 * effective play and 2 replays. Exactly 5 seconds is enough.
 */
const viewsByDate = (scope: Scope, range: DateRange): DatedFigures[] =>
  db
    .select({
      date: views.date,
      plays: total(views.plays),
      validPlays: total(sql`${views.seconds} >= ${VALID_SECONDS}`),
      viewers: countDistinct(views.viewer),
      seconds: total(views.seconds),
      completions: total(views.isComplete),
      replays: total(sql`max(${views.plays} - 1, 0)`),
    })
    .from(views)
    .where(isViewIn(scope, range))
    .groupBy(views.date)
    .all()

const seededByDate = ({ author, courseId }: Scope, { startDate, endDate }: DateRange): DatedFigures[] =>
  db
    .select()
    .from(seeded)
    .where(
      and(
        eq(seeded.author, author),
        between(seeded.date, startDate, endDate),
        courseId === undefined ? undefined : eq(seeded.courseId, courseId),
      ),
    )
    .all()

/**
 * The same date can occur several times in the result, so it has to be summed before use.
 */
const rowsOf = (scope: Scope, range: DateRange) =>
  [seededByDate, viewsByDate, eventsByDate].flatMap((read) => read(scope, range))

/** One entry for every day of the range, oldest first. */
export function dailyActivity(scope: Scope, range: DateRange) {
  // Every day gets its list in advance, so days without activity come out as zeros, and the map's
  // insertion order keeps the dates sorted. A row dated outside the range is dropped.
  const rowsByDate = new Map(datesFrom(range.startDate, lengthOf(range)).map((date) => [date, [] as DatedFigures[]]))
  for (const row of rowsOf(scope, range)) rowsByDate.get(row.date)?.push(row)
  return [...rowsByDate].map(([date, rows]) => ({ date, ...sumActivity(rows) }))
}

/** Of the whole range; a viewer who came on several days counts once. */
export function totalActivity(scope: Scope, range: DateRange): Activity {
  // Somebody who watched on Monday and Tuesday is 1 + 1 in the daily rows but 1 here, so this
  // count replaces their sum.
  const { viewers } = db
    .select({ viewers: countDistinct(views.viewer) })
    .from(views)
    .where(isViewIn(scope, range))
    .get()!
  // Seeded rows hold numbers without the viewers behind them, so theirs can only be added day by
  // day.
  return { ...sumActivity(rowsOf(scope, range)), viewers: viewers + sumActivity(seededByDate(scope, range)).viewers }
}
