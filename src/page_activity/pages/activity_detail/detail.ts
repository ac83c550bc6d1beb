/*
 * Derives what the detail page shows from an activity and a given time. `stateOf` works out the
 * plain facts; the notice, the sign-up button and the check-in card are chosen from them. The time
 * is passed in, never read here, so the same input gives the same page.
 */
import type { normalizeActivityData } from '@/common/activities/normalize'
import { readTime, timeText } from '@/utils/timeUtils'
import type { ActivityDetailRecord, ActivityStatus } from '@contract/activities'

export type ActivityDetail = ReturnType<typeof normalizeActivityData<ActivityDetailRecord>>

/**
 * An absent date and an unreadable one get different texts.
 */
export function formatDate(text: string | null) {
  if (!text) return '待定'
  return timeText(text, 'YYYY/MM/DD HH:mm') || '无效日期'
}

/** Where the user stands with the activity. A comparison with an unknown time is false. */
export function stateOf(activity: ActivityDetail, now: number) {
  // An absent or unreadable time becomes NaN. An activity without a readable end therefore never
  // counts as ended, and one without a deadline stays open.
  const timeOf = (text: string | null) => readTime(text)?.valueOf() ?? NaN
  const hasCheckedIn = activity.registrationStatus === 'Attended'
  return {
    hasCheckedIn,
    hasSignup: hasCheckedIn || activity.registrationStatus === 'Registered',
    isStarted: now >= timeOf(activity.startTimeString),
    isEnded: now >= timeOf(activity.endTimeString),
    isPastDeadline: now > timeOf(activity.enrollmentEndTime),
    isFull: activity.maxEnrollment > 0 && activity.enrollCount >= activity.maxEnrollment,
    isCheckinTimeActive:
      activity.requireCheckIn &&
      now >= timeOf(activity.checkInStartTimeString) &&
      now <= timeOf(activity.checkInEndTimeString),
  }
}

/** The states in which the server takes no sign-up. Only the publisher sees all but the first. */
const unavailableNotices = new Map<ActivityStatus, string>([
  ['Cancelled', '该活动已取消'],
  ['Pending', '该活动正在审核，通过后即可报名'],
  ['Rejected', '该活动未通过审核'],
  ['Draft', '该活动还是草稿'],
])

/**
 * The status wins over the clock: a cancelled activity that is also over is shown as cancelled.
 */
export const noticeOf = (activity: ActivityDetail, now: number) =>
  unavailableNotices.get(activity.status) ?? (stateOf(activity, now).isEnded ? '该活动已结束' : undefined)

/** Undefined when the page has no bottom bar. */
export function signupButtonOf(activity: ActivityDetail, now: number) {
  const { hasSignup, hasCheckedIn, isStarted, isPastDeadline, isFull, isCheckinTimeActive } = stateOf(activity, now)
  // The bar gives way to a notice, to a finished check-in, or to the open check-in card.
  if (noticeOf(activity, now) || hasCheckedIn || (hasSignup && isCheckinTimeActive)) return undefined
  // The text depends on the start but the disabling on the deadline. If an activity has started
  // before its deadline, the button reads 已报名 and can still be pressed.
  if (hasSignup) return { text: isStarted ? '已报名' : '取消报名', isDisabled: isPastDeadline, hasSignup }
  if (isPastDeadline) return { text: '报名已截止', isDisabled: true, hasSignup }
  // Reached only without a sign-up, so a full activity doesn't keep a registered user from
  // cancelling.
  return { text: isFull ? '名额已满' : '立即报名', isDisabled: isFull, hasSignup }
}

/** Undefined when the page has no check-in card. */
export function checkInCardOf(activity: ActivityDetail, now: number) {
  const { hasSignup, hasCheckedIn, isEnded, isCheckinTimeActive } = stateOf(activity, now)
  if (!activity.requireCheckIn || !hasSignup) return undefined
  // Comes before the check of the time window, so the card stays after check-in time is over.
  if (hasCheckedIn) return 'done'
  if (!isCheckinTimeActive) return undefined
  // The check-in window may outlast the activity; within that stretch the card is shown as closed.
  return isEnded ? 'closed' : 'open'
}
