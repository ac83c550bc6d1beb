/*
 * Checks publish time labels against a fixed current time, including a later day, the previous
 * year and an empty time.
 */
import { expect, test } from 'vitest'
import { dayjs } from '@/utils/timeUtils'
import { formatPublishTime } from './courseTexts'

test.each([
  ['2026-01-03 00:05:00', '今天 00:05'],
  ['2026-01-02 23:59:00', '昨天 23:59'],
  ['2026-01-01 09:05:00', '前天 09:05'],
  ['2026-01-04 09:05:00', '01/04'],
  ['2025-12-31 09:05:00', '2025-12-31'],
  ['', ''],
])('a course published at "%s" shows "%s"', (time, shown) => {
  expect(formatPublishTime(time, dayjs('2026-01-03 08:00:00'))).toBe(shown)
})
