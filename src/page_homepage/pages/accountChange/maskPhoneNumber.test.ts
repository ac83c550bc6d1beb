/*
 * Covers masking at eleven and ten digits, and seven digits, which stay readable.
 */
import { expect, test } from 'vitest'
import { maskPhoneNumber } from './maskPhoneNumber'

test.each([
  ['13800000101', '138****0101'],
  ['0211234567', '021****567'],
  ['1234567', '1234567'],
])('%s shows as %s', (number, shown) => expect(maskPhoneNumber(number)).toBe(shown))
