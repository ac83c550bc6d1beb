/*
 * Reads activities and registrations and shapes them for replies. Queries select an activity
 * together with its `enrollCount` and `popularity`; `recordOf` turns such a row into a list
 * record, and `detailOf` extends that with the content, check-in rules and the viewer's
 * registration. The status shown is derived from the clock on each read, so no job has to move
 * activities along.
 */
import { and, eq, getTableColumns, inArray, ne, or, sql } from 'drizzle-orm'
import type { ActivityDetailRecord, ActivityRecord } from '@contract/activities'
import { localMinute, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { categoryNames } from './categories'
import { activities, activityRegistrations as registrations } from './tables'

export type Activity = typeof activities.$inferSelect

const VIEWS_PER_SIGN_UP = 10

/**
 * Cancelled activities stay visible, so people who signed up can still open them.
 */
export const isPublic = inArray(activities.state, ['Approved', 'Cancelled'])

/**
 * A subquery evaluated per activity row. Attended registrations count as well, so checking in does
 * not free a place.
 */
const enrollCount = db.$count(
  registrations,
  and(eq(registrations.activityId, activities.id), ne(registrations.status, 'Cancelled')),
)
/**
 * With 860 views and 11 sign-ups this gives 860 + 10 * 11 = 970.
 */
export const popularity = sql<number>`${activities.views} + ${VIEWS_PER_SIGN_UP} * ${enrollCount}`

/** What to select for `recordOf`. */
const countedActivity = { activity: activities, enrollCount, popularity }

/** A card shows two lines of the description, which may be as long as a book. */
const LISTED_LENGTH = 200
/**
 * The later keys replace the full columns of the same name. Keeping `content` as an empty text
 * preserves the row's shape, which `recordOf` expects.
 */
export const listedColumns = {
  ...getTableColumns(activities),
  description: sql<string>`substr(${activities.description}, 1, ${LISTED_LENGTH})`,
  content: sql<string>`''`,
}

/** The same for lists. */
export const listedActivity = { ...countedActivity, activity: listedColumns }

interface CountedActivity {
  activity: Activity
  enrollCount: number
  popularity: number
}

/** A public activity, or one of the viewer's own. */
export const visibleActivity = (id: number, viewer: string): CountedActivity =>
  db
    .select(countedActivity)
    .from(activities)
    .where(and(eq(activities.id, id), or(isPublic, eq(activities.publisher, viewer))))
    .get() ?? refuse('活动不存在或已下架', 202)

/**
 * Undefined means the user has no row; someone who withdrew gets 'Cancelled', so callers must
 * handle both.
 */
export const registrationOf = (activityId: number, userCode: string) =>
  db
    .select()
    .from(registrations)
    .where(and(eq(registrations.activityId, activityId), eq(registrations.userCode, userCode)))
    .get()?.status

/**
 * The tests run from the latest moment back, so each may assume the ones before it failed.
 * Upcoming means that sign-up has closed but the start is still ahead.
 */
export function statusOf({ state, startTime, endTime, enrollmentEndTime }: Activity) {
  if (state !== 'Approved') return state
  if (now() >= endTime) return 'Finished'
  if (now() >= startTime) return 'Ongoing'
  return now() > enrollmentEndTime ? 'Upcoming' : 'Enrolling'
}

/**
 * Coordinates default to 0, so 0 for both means no place was given. A radius of 0 also turns the
 * distance check off.
 */
export const hasGeoCheckIn = ({ checkIn, latitude, longitude }: Activity) =>
  Boolean(checkIn?.radius && (latitude || longitude))

const isoTime = (time: number) => new Date(time).toISOString()

/**
 * A missing category becomes 0, which has no name, so the name is null.
 */
export const recordOf = ({ activity, enrollCount, popularity }: CountedActivity): ActivityRecord => ({
  id: activity.id,
  title: activity.title,
  description: activity.description,
  coverImg: activity.coverImg,
  location: activity.location,
  organizer: activity.organizer,
  categoryId: activity.categoryId,
  categoryName: categoryNames.get(activity.categoryId ?? 0) ?? null,
  startTime: isoTime(activity.startTime),
  endTime: isoTime(activity.endTime),
  enrollmentEndTime: isoTime(activity.enrollmentEndTime),
  startTimeString: localMinute(activity.startTime),
  endTimeString: localMinute(activity.endTime),
  enrollmentEndTimeString: localMinute(activity.enrollmentEndTime),
  maxEnrollment: activity.maxEnrollment,
  enrollCount,
  popularity,
  status: statusOf(activity),
})

/**
 * `checkIn &&` passes null through when there is no check-in. The radius can be read without a
 * null test because `hasGeoCheckIn` requires one.
 */
export function detailOf(counted: CountedActivity, viewer: string): ActivityDetailRecord {
  const { activity } = counted
  const { checkIn } = activity
  return {
    ...recordOf(counted),
    content: activity.content,
    registrationStatus: registrationOf(activity.id, viewer) ?? null,
    requireCheckIn: checkIn !== null,
    checkInCode: checkIn && checkIn.code,
    checkInStartTimeString: checkIn && localMinute(checkIn.opensAt),
    checkInEndTimeString: checkIn && localMinute(checkIn.closesAt),
    hasGeoCheckIn: hasGeoCheckIn(activity),
    checkInRadius: hasGeoCheckIn(activity) ? checkIn!.radius : 0,
  }
}
