/*
 * Checks the label on a card for server statuses and for those worked out from times.
 */
import { expect, it } from 'vitest'
import { normalizeActivityData } from './cards'
import { getStatusText } from './status'

/**
 * At 11:00, a start at 08:59 plus the usual two hours ended at 10:59, while one at 10:00 is still
 * running.
 */
const now = new Date(2030, 0, 1, 11).getTime()

it.each([
  [{ status: 1, startTime: '2030-01-02 10:00' }, '报名中'],
  [{ status: '2' }, '进行中'],
  [{ status: 3 }, '已结束'],
  [{ status: 4 }, '已取消'],
  [{ status: ' Completed' }, '已结束'],
  [{ status: 7, startTimeString: '2030-01-01 10:00' }, '进行中'],
  [{ startTime: '2030-01-01 08:59' }, '已结束'],
  [{ startTime: '2030-01-01 12:00', enrollmentEndTime: new Date(now - 1).toISOString() }, '即将开始'],
  [{}, '即将开始'],
])('the card of %o reads %s', (fields, label) => {
  expect(getStatusText(normalizeActivityData({ id: 1, ...fields }, now).status)).toBe(label)
})
