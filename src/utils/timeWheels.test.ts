/*
 * Checks the first and last value of each wheel against a fixed earliest moment. A wheel starts at
 * the earliest value only while the wheels before it have not moved past theirs.
 */
import { expect, test } from 'vitest'
import { timeWheels } from './timeWheels'

test.each([
  [
    [2028, 1, 30, 9, 15],
    ['2028-2038', '1-12', '30-31', '9-23', '15-59'],
  ],
  [
    [2028, 1, 30, 10, 15],
    ['2028-2038', '1-12', '30-31', '9-23', '0-59'],
  ],
  [
    [2028, 2, 30, 9, 15],
    ['2028-2038', '1-12', '1-29', '0-23', '0-59'],
  ],
])('a picker at %j offers only real moments from the present on', (picked, ranges) => {
  const wheels = timeWheels(picked, [2028, 1, 30, 9, 15])
  expect(wheels.map((wheel) => `${wheel[0]!.value}-${wheel.at(-1)!.value}`)).toEqual(ranges)
})
