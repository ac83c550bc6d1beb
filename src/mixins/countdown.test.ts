/*
 * Runs the resend countdown on a fake clock that starts at 1,000,000 ms, so end times can be
 * written as plain numbers. Each simulated page has its own effect scope, and the pages share
 * state only through one storage record. That record is removed after each test, or a running
 * countdown would leak into the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { useCountdown } from './countdown'

const key = 'verifyCodeCountdown'
const open = (purpose: string, phone: string) => {
  const scope = effectScope()
  const { seconds, start, stop } = scope.run(() => useCountdown(purpose, () => phone))!
  // Stopping the scope is how a page is left here: its ticking ends, but the stored end time
  // stays.
  return { seconds, start, stop, close: () => scope.stop() }
}

beforeEach(() => vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => {
  vi.useRealTimers()
  removeStorage(key)
})

test('each number and purpose counts for itself, and goes on when its page is opened again', () => {
  const cancelling = open('2', '138')
  cancelling.start()
  vi.advanceTimersByTime(47_800)
  cancelling.close()
  expect([open('1', '138').seconds.value, open('2', '139').seconds.value]).toEqual([0, 0])
  open('1', '138').start()
  const again = open('2', '138')
  // The end is at 1,060,000 and the clock at 1,047,800, so 12.2 seconds are left, rounded up to
  // 13.
  expect(again.seconds.value).toBe(13)
  vi.advanceTimersByTime(13_000)
  expect(again.seconds.value).toBe(0)
  vi.advanceTimersByTime(60_000)
  // The other countdown ended at 1,107,800; a tick of a page still open then dropped the last
  // entry and with it the whole record.
  expect(getStorage(key)).toBeUndefined()
})

test('a used code ends the countdown of its purpose only', () => {
  const [used, other] = [open('2', '138'), open('1', '138')]
  for (const { start } of [used, other]) start()
  used.stop()
  expect([used.seconds.value, other.seconds.value]).toEqual([0, 60])
})

// The first record has no entry named '2 138'. The last one leaves 8000 seconds, more than the 60
// a countdown can have, so it counts as none.
test.each([
  ['an earlier version', { endTime: 1_030_000, phoneNumber: '138' }],
  ['a time that has passed', { '2 138': 999_999 }],
  ['before the clock was set back', { '2 138': 9_000_000 }],
])('a countdown of %s blocks nothing', (_what, record) => {
  setStorage(key, record)
  expect(open('2', '138').seconds.value).toBe(0)
})
