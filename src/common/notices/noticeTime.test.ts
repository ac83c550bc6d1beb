/*
 * Checks the wording for today, yesterday, other past days and the future, with the clock held at
 * 10:00 on 26 December 2026.
 */
import { expect, test, vi } from 'vitest'
import { noticeTime } from './noticeTime'

test.each([
  ['2026-12-26 09:05:00', '09:05'],
  ['2026-12-25 23:10:00', '昨天 23:10'],
  ['2026-03-07 08:00:00', '3月7日'],
  ['2025-12-30 08:00:00', '2025年12月30日'],
  ['2026-12-28 08:00:00', '2026年12月28日'],
  ['2027-01-01 08:00:05', '2027/1/1 08:00:05'],
])('a notice of %s shows %s', (creatTime, text) => {
  vi.useFakeTimers({ now: new Date(2026, 11, 26, 10) })
  expect(noticeTime(creatTime)).toBe(text)
})
