/*
 * Checks that footprint groups and labels follow calendar days rather than elapsed hours.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { dayLabel, groupDataByDate } from './footprintDays'

test('footprints are grouped and labelled by calendar days', () => {
  // Month 2 is March. At 00:05, a footprint from 23:59 is six minutes old yet counts as yesterday.
  vi.setSystemTime(new Date(2025, 2, 10, 0, 5))
  onTestFinished(() => void vi.useRealTimers())
  const times = ['2025-03-09 23:59:00', 'never', '2025-03-10 00:01:00', '2025-03-08 00:00:00', '2025-03-07 23:59:00']
  const groups = groupDataByDate(times.map((updateTime) => ({ updateTime })))
  expect(groups.map(({ name, items }) => [name, ...items.map(({ updateTime }) => dayLabel(updateTime))])).toEqual([
    ['今天', '今天'],
    ['近期', '昨天', '更早'],
    ['更早', '更早', '更早'],
  ])
})
