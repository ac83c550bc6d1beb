/*
 * Checks the card texts against a clock frozen at 09:00 on 26 December 2026, because ages are
 * counted from today.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getAgeText, getDifficultyText, getQuestionNumber } from './cardTexts'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-12-26T09:00:00') })
})
afterEach(() => vi.useRealTimers())

// Calendar days count, not hours: 23:59 of the evening before is already one day ago. Seven days
// is the last relative age, a future time reads as today, and unparsable text yields its first
// word.
it.each([
  ['2026-12-26 08:00:00', '今天'],
  ['2026-12-27 08:00:00', '今天'],
  ['2026-12-25 23:59:00', '1天前'],
  ['2026-12-19 00:00:00', '7天前'],
  ['2026-12-18 23:59:00', '2026-12-18'],
  ['昨天 上午', '昨天'],
  ['', ''],
])('formats the age of "%s" as "%s"', (time, text) => {
  expect(getAgeText(time)).toBe(text)
})

it('reads number and difficulty', () => {
  expect([getQuestionNumber('TK_1_9001'), getQuestionNumber('7'), getQuestionNumber()]).toEqual(['9001', '7', ''])
  expect([0, 1, 5, 6].map(getDifficultyText)).toEqual(['未知', '1星', '5星', '未知'])
})
