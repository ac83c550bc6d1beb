/*
 * Turns activity records from the server into cards with defaults for missing fields. A status
 * that the table knows is translated; any other is worked out from the times. The card of a
 * registration starts from the same fields, then replaces the status with that of the
 * registration.
 */
import { friendly, readTime } from '@/utils/timeUtils'
import type { ActivityRecord, ActivityRegistration } from '@contract/activities'
import { getStatusWord } from './status'

/**
 * Assumed when a record has no readable end: a start at 10:00 then counts as ongoing up to and
 * including 12:00.
 */
const USUAL_LENGTH = 2 * 3_600_000

/** Any other server status is worked out from the times. */
const displayStatuses = new Map<string | undefined, string>([
  ['approved', 'enrolling'],
  ['pending', 'upcoming'],
  ['rejected', 'canceled'],
  ['ongoing', 'ongoing'],
  ['finished', 'finished'],
  ['completed', 'finished'],
  ['cancelled', 'canceled'],
  ['draft', 'draft'],
])

/**
 * The match is exact, capitals included; an unlisted status falls back to the activity's times.
 */
const registrationStatuses = ['Attended', 'Registered', 'Cancelled', 'Absent']

function calculateActivityStatusByTime(record: ActivityRecord, now: number) {
  const start = readTime(record.startTime || record.startTimeString)?.valueOf()
  // Without a readable start nothing can be compared, so the activity counts as still to come.
  if (start === undefined) return 'upcoming'
  const end = readTime(record.endTime || record.endTimeString)?.valueOf() ?? start + USUAL_LENGTH
  // Without a deadline, enrolment stays open until the start. At the deadline itself it is already
  // closed.
  const deadline = readTime(record.enrollmentEndTime || record.enrollmentEndTimeString)?.valueOf() ?? start
  if (now < start) return now < deadline ? 'enrolling' : 'upcoming'
  return now <= end ? 'ongoing' : 'finished'
}

/** An activity as the recommend tab shows it. */
export const normalizeActivityData = (record: ActivityRecord, now = Date.now()) => ({
  id: record.id,
  title: record.title || '未命名活动',
  description: record.description || record.summary || '',
  coverImg: record.coverImg,
  location: record.location || '未知地点',
  organizer: record.organizer || record.organizerName || '主办方未提供',
  startTimeString: record.startTimeString || friendly(record.startTime ?? '') || '待定',
  enrollCount: record.enrollCount ?? 0,
  maxEnrollment: record.maxEnrollment || '不限',
  status:
    displayStatuses.get(getStatusWord(record.status) ?? String(record.status).trim().toLowerCase()) ??
    calculateActivityStatusByTime(record, now),
  hot: record.hot || record.popularity || 0,
})

export type ActivityCard = ReturnType<typeof normalizeActivityData>

/** The card of a registration carries the registration's status. */
export const handleMyActivityStatus = ({ status, activity }: ActivityRegistration, now = Date.now()): ActivityCard => ({
  ...normalizeActivityData(activity, now),
  status: registrationStatuses.includes(status) ? status.toLowerCase() : calculateActivityStatusByTime(activity, now),
})
