/*
 * Checks that play counts switch to `w` at 10,000, rounded to one decimal.
 */
import { expect, it } from 'vitest'
import { formatPlayCount } from './courseTexts'

it.each([
  [undefined, '0'],
  [9999, '9999'],
  [10_000, '1.0w'],
  [12_345, '1.2w'],
  [11_500, '1.2w'],
])('shows %s plays as %s', (count, text) => expect(formatPlayCount(count)).toBe(text))
