/*
 * Checks the throttle of the click log at its edges: a repeat is logged once the whole interval
 * has passed, so with 500 ms a wait of 499 makes one entry and 500 makes two.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { logUserClick } from '@/interface/profile'
import { useClickLog } from './globalClickMixin'

vi.mock('@/interface/profile')

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  [undefined, 9999, 1],
  [undefined, 10_000, 2],
  [500, 499, 1],
  [500, 500, 2],
  [0, 0, 2],
])('with the interval %s, a click that is repeated after %i ms makes %i in the log', async (interval, wait, count) => {
  // The reset clears the calls of earlier rows. The mock must return a promise, because logClick
  // chains a catch on it.
  vi.mocked(logUserClick).mockReset().mockResolvedValue(undefined)
  const { logClick, setDebounceInterval } = useClickLog()
  if (interval !== undefined) setDebounceInterval(interval)
  await logClick('课程')
  vi.advanceTimersByTime(wait)
  await logClick('课程')
  expect(logUserClick).toHaveBeenCalledTimes(count)
})
