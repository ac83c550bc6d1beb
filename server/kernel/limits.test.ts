/*
 * Checks use limits by moving the clock: the wording of the wait, what counts as a use, when a
 * period ends, and how many keys are kept.
 */
import { expect, test } from 'vitest'
import { MINUTE, now, SECOND, setClock } from './clock'
import { defineLimit, spendLimits } from './limits'
import { resetMemory } from './reset'

test('a limit says how long to wait, counts no refused use, and ends with its period or a reset', () => {
  // `narrow` counts each key by itself, while `wide` is shared by all.
  const [narrow, wide] = [defineLimit(1, 5 * MINUTE), defineLimit(2, 5 * MINUTE)]
  const use = (key: string) => () => spendLimits([narrow(key), wide('all')])
  use('a')()
  expect(use('a')).toThrow('操作过于频繁，请5分钟后再试')
  // Had the refused use counted, `wide` would be at its limit of 2 already.
  expect(use('b')).not.toThrow()
  // About 30 seconds remain, too few for minutes, so the wait is given in seconds.
  setClock(now() + 5 * MINUTE - 30 * SECOND)
  expect(use('c')).toThrow(/请\d+秒后再试/)
  setClock(now() + 30 * SECOND)
  expect(use('a')).not.toThrow()
  resetMemory()
  expect(use('a')).not.toThrow()
})

test('a flood of keys pushes the oldest out', () => {
  const limit = defineLimit(1, 60 * MINUTE)
  // The limit keeps 20,000 keys, so roughly the first thousand are dropped.
  for (let key = 0; key < 21_000; key++) limit(String(key)).add()
  expect(limit('0').wait()).toBe(0)
  expect(limit('20999').wait()).toBeGreaterThan(0)
})
