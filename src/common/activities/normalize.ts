/*
 * Fills the gaps in activity records and settles their status. A status that getStatusText knows
 * is kept as sent; any other is worked out from the record's times and now. A registration's card
 * is normalized as an activity first, and then its own status replaces the activity's.
 */
import { numberOf } from '@/utils/format'
import { readTime } from '@/utils/timeUtils'
import type { ActivityRecord, ActivityRegistration, ActivityStatus } from '@contract/activities'
import { getStatusText } from './status'

const USUAL_LENGTH = 2 * 3_600_000

function calculateActivityStatusByTime(record: ActivityRecord, now: number): ActivityStatus {
  const start = readTime(record.startTime)?.valueOf()
  if (start === undefined) return 'Upcoming'
  // Without a readable end the activity counts as two hours long; without a deadline, enrollment
  // lasts until the start.
  const end = readTime(record.endTime)?.valueOf() ?? start + USUAL_LENGTH
  const deadline = readTime(record.enrollmentEndTime)?.valueOf() ?? start
  // With a deadline of 09:00 and a start of 10:00, 08:00 gives Enrolling and 09:30 Upcoming.
  if (now < start) return now < deadline ? 'Enrolling' : 'Upcoming'
  return now <= end ? 'Ongoing' : 'Finished'
}

/**
 * The empty fallback makes an unknown status falsy.
 */
const normalizeActivityStatus = <Status extends string>(status: Status, record: ActivityRecord, now: number) =>
  getStatusText(status, '') ? status : calculateActivityStatusByTime(record, now)

/** An activity of a list or of the detail page, with what a damaged reply lacks filled in. */
export const normalizeActivityData = <Sent extends ActivityRecord>(record: Sent, now = Date.now()) => ({
  ...record,
  title: record.title || '未命名活动',
  location: record.location || '未知地点',
  organizer: record.organizer || '主办方未提供',
  enrollCount: numberOf(record.enrollCount),
  maxEnrollment: numberOf(record.maxEnrollment),
  popularity: numberOf(record.popularity),
  status: normalizeActivityStatus(record.status, record, now),
})

/** The card of a registration carries the registration's status. */
export const handleMyActivityStatus = ({ status, activity }: ActivityRegistration, now = Date.now()) => ({
  ...normalizeActivityData(activity, now),
  status: normalizeActivityStatus(status, activity, now),
})

export type ActivityCard = ReturnType<typeof handleMyActivityStatus | typeof normalizeActivityData<ActivityRecord>>

/** Such as "12/30". */
export const enrollmentText = ({ enrollCount, maxEnrollment }: Pick<ActivityCard, 'enrollCount' | 'maxEnrollment'>) =>
  `${enrollCount}/${maxEnrollment || '不限'}`
