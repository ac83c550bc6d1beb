import { expect, test } from 'vitest'
import { pastedNumber } from './contact'

test.each([
  ['138 0000-0101', '13800000101'],
  ['+86 138 0000 0101', '13800000101'],
  ['8613', '8613'],
])('%s is taken as %s', (text, number) => expect(pastedNumber(text)).toBe(number))
