/*
 * Pins down how a login code is read, the order in which its problems are reported, and the
 * rounding of the remaining time.
 */
import { expect, test } from 'vitest'
import { formatRemainingTime, parseLoginQRCode, validateLoginQRCode } from './loginCode'

const valid = { uuid: 'a', timestamp: '1', expireTime: '5000', expiresIn: '300', app: 'tolvar-exam', version: '1.0' }
const parse = (changes: object) => {
  const pairs = Object.entries({ ...valid, ...changes }).map((pair) => pair.join('='))
  return parseLoginQRCode(`tolvar-login://${pairs.join('&')}`)
}

test('values are decoded, and end at a second "="', () => {
  expect(parse({ uuid: 'a%20b=c' })).toEqual({ ...valid, uuid: 'a b' })
})

// An empty value is dropped, "%E0" makes decoding throw, and "1e99" is a number but not plain
// digits.
test.each([{ expiresIn: '' }, { uuid: '%E0' }, { expireTime: 'soon' }, { expireTime: '1e99' }])(
  'a code with %o is unreadable',
  (changes) => expect(parse(changes)).toBeUndefined(),
)

// The first row has three faults and reports only the app. A code is already expired at the very
// millisecond of expireTime.
test.each([
  [{ app: 'other', version: '2.0' }, 9000, '二维码应用标识错误'],
  [{ version: '2.0' }, 9000, '二维码版本不支持'],
  [{}, 5000, '二维码已过期'],
  [{}, 4999, undefined],
])('%o at %i gives %s', (changes, now, problem) => {
  expect(validateLoginQRCode({ ...valid, ...changes }, now)).toBe(problem)
})

test('the remaining time is in seconds below a minute, then in begun minutes', () => {
  expect([59_999, 60_000, 61_000].map(formatRemainingTime)).toEqual(['59秒', '1分钟', '2分钟'])
})
