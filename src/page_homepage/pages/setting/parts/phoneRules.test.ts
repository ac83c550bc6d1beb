/*
 * Tests the 30-day limit on changing a number against a fixed clock, including times that are
 * missing or unreadable.
 */
import { expect, test, vi } from 'vitest'
import { wasChangedRecently } from './phoneRules'

test.each([
  ['2026-11-26 12:00:01', true],
  ['2026-11-26 12:00:00', false],
  ['2026-12-27 00:00:00', true],
  ['2026-12-20T04:00:00.000Z', true],
  ['neulich', false],
  ['', false],
  [undefined, false],
])('a number last changed at %s is refused: %s', (time, isRefused) => {
  // At this moment 12:00:00 on 26 November is exactly 30 days ago; one second later makes only 29
  // whole days.
  vi.useFakeTimers({ now: new Date('2026-12-26 12:00:00') })
  expect(wasChangedRecently(time)).toBe(isRefused)
  vi.useRealTimers()
})
