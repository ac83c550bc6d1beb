/*
 * Checks the status a record gets at a given time of day. Cancelled is kept whatever the time; an
 * absent or unknown status is worked out from the record's times.
 */
import { expect, it } from 'vitest'
import { activity } from './activity.fixture'
import { enrollmentText, normalizeActivityData } from './normalize'
import { getStatusText } from './status'

/**
 * Without an offset the text is read as local time.
 */
const at = (time: string) => new Date(`2030-05-01T${time}`).getTime()

it.each([
  ['08:00', 'Cancelled', '已取消'],
  ['08:00', undefined, '报名中'],
  ['09:30', undefined, '即将开始'],
  ['11:00', 'unknown', '进行中'],
  ['13:00', undefined, '已结束'],
])('at %s the status %s reads %s', (time, status, label) => {
  const record = { ...activity, status } as typeof activity
  expect(getStatusText(normalizeActivityData(record, at(time)).status)).toBe(label)
})

it('an activity without a limit shows none', () => {
  expect(enrollmentText({ enrollCount: 13, maxEnrollment: 0 })).toBe('13/不限')
})
