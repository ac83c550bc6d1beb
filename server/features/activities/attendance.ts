/*
 * Moves a user's registration for an activity between Registered, Attended and Cancelled. Signing
 * up, cancelling and checking in first load the activity through `visibleActivity`, which refuses
 * one the user may not see, then test the stored status and the clock, and finally write through
 * `setStatus`. A refusal ends the call before that write. Cancelling keeps the row, so a later
 * sign-up revives it.
 */
import { and, eq } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { hasGeoCheckIn, registrationOf, visibleActivity } from './records'
import { activityRegistrations as registrations } from './tables'

interface Position {
  latitude: number
  longitude: number
}

const EARTH_RADIUS = 6_371_000

/**
 * Great-circle distance by the haversine formula. Two points 0.0045 degrees of latitude apart on
 * one meridian come out at about 500 metres.
 */
function metresBetween(a: Position, b: Position) {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2
  const narrowing = Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude))
  const angle = haversine(a.latitude - b.latitude) + narrowing * haversine(a.longitude - b.longitude)
  // Rounding could lift the root just above 1, where `asin` gives NaN. NaN compares false with the
  // radius in `checkIn`, so the distance test would pass.
  return 2 * EARTH_RADIUS * Math.asin(Math.min(1, Math.sqrt(angle)))
}

/**
 * Inserts or overwrites, relying on the unique index over activity and user.
 */
function setStatus(activityId: number, userCode: string, status: typeof registrations.$inferSelect.status) {
  db.insert(registrations)
    .values({ activityId, userCode, status })
    .onConflictDoUpdate({ target: [registrations.activityId, registrations.userCode], set: { status } })
    .run()
}

export function signUp(id: number, userCode: string) {
  const { activity, enrollCount } = visibleActivity(id, userCode)
  // A repeat, such as after a lost reply, succeeds.
  if ((registrationOf(id, userCode) ?? 'Cancelled') !== 'Cancelled') return
  if (activity.state === 'Cancelled') refuse('活动已取消', 202)
  if (activity.state !== 'Approved') refuse('活动尚未通过审核', 202)
  if (now() >= activity.endTime) refuse('活动已结束', 202)
  if (now() > activity.enrollmentEndTime) refuse('报名已截止', 202)
  // A maximum of 0 means no limit. `enrollCount` does not yet include this user, so 5 of 6 passes
  // and 6 of 6 is refused.
  if (activity.maxEnrollment > 0 && enrollCount >= activity.maxEnrollment) refuse('名额已满', 202)
  setStatus(id, userCode, 'Registered')
}

export function cancelSignUp(id: number, userCode: string) {
  const { activity } = visibleActivity(id, userCode)
  const status = registrationOf(id, userCode) ?? refuse('您尚未报名该活动', 202)
  if (status === 'Attended') refuse('您已签到，无法取消报名', 202)
  // A registration already cancelled skips this test, so repeating a cancellation succeeds even
  // after the start.
  if (status === 'Registered' && now() >= activity.startTime) refuse('活动已开始，无法取消报名', 202)
  setStatus(id, userCode, 'Cancelled')
}

/** A cancelled account gives its places to others; where it has been stays counted. */
export const giveUpPlaces = (userCode: string) =>
  db
    .update(registrations)
    .set({ status: 'Cancelled' })
    .where(and(eq(registrations.userCode, userCode), eq(registrations.status, 'Registered')))
    .run()

export function checkIn(id: number, userCode: string, code: string, position: Position) {
  const { activity } = visibleActivity(id, userCode)
  const rules = activity.checkIn ?? refuse('该活动无需签到', 202)
  const status = registrationOf(id, userCode)
  if (status === 'Attended') return
  if (status !== 'Registered') refuse('请先报名该活动', 202)
  if (activity.state === 'Cancelled') refuse('活动已取消', 202)
  if (now() < rules.opensAt) refuse('签到尚未开始', 202)
  if (now() > rules.closesAt) refuse('签到已结束', 202)
  if (code !== rules.code) refuse('签到码不正确', 202)
  if (hasGeoCheckIn(activity) && metresBetween(activity, position) > rules.radius)
    refuse(`您不在签到范围内，请到活动地点 ${rules.radius} 米内签到`, 202)
  setStatus(id, userCode, 'Attended')
}
