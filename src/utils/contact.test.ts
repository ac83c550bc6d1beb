/*
 * Pins down how phone numbers are cleaned and masked, mainly at the lengths where the patterns
 * stop matching.
 */
import { expect, test } from 'vitest'
import { formatPhone, maskPhoneNumber, pastedNumber } from './contact'

// `8613` keeps its 86, which goes only before eleven digits starting with 1.
test.each([
  ['138 0000-0101', '13800000101'],
  ['+86 138 0000 0101', '13800000101'],
  ['8613', '8613'],
])('%s is taken as %s', (text, number) => expect(pastedNumber(text)).toBe(number))

// Seven digits stay, as an eighth must follow.
test.each([
  ['13800000101', '138****0101'],
  ['0211234567', '021****567'],
  ['1234567', '1234567'],
])('%s shows as %s', (number, shown) => expect(maskPhoneNumber(number)).toBe(shown))

test.each([
  ['13800000101', '138****0101'],
  ['0211234567', '0211234567'],
  [undefined, ''],
])('formatPhone masks only complete mobile numbers: %s', (number, shown) => expect(formatPhone(number)).toBe(shown))
