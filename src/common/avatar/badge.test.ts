/*
 * Checks the badge of each role and the sizes of disc and icon.
 */
import { expect, test } from 'vitest'
import { badgeIcon, badgeSizes } from './badge'

test.each([
  ['1001', 'rosette'],
  [1001, 'rosette'],
  ['101', ''],
  ['99', ''],
  ['', ''],
  [0, ''],
  [undefined, ''],
  ['0', 'shield'],
  ['5', 'shield'],
  [1, 'shield'],
])('identity %o has the badge "%s"', (identity, icon) => {
  // An empty string would match everything, hence the pattern for an empty icon.
  expect(badgeIcon(identity)).toMatch(icon || /^$/)
})

// 0.7 × 24 is 16.8 and rounds to 17.
test.each([
  [40, undefined, 12, 8],
  [80, undefined, 24, 17],
  [80, 15, 15, 11],
])('an avatar of %i with a badge of %o', (size, badgeSize, disc, icon) => {
  expect(badgeSizes(size, badgeSize)).toEqual({ disc, icon })
})
