/*
 * Checks how a typed room number is shown, and which role an identity gets in a room.
 */
import { expect, it } from 'vitest'
import { formatRoomNumber, roleFor, roomDigitsOf } from './joinRules'

// Eleven digits are grouped 3-4-4 and twelve 4-4-4; a thirteenth is dropped.
it.each([
  ['12a3 45', '123 45'],
  ['123456', '123 456'],
  ['房间号：123 4567 8901', '123 4567 8901'],
  ['1234567890123', '1234 5678 9012'],
])('%s is shown as %s', (typed, shown) => {
  expect(formatRoomNumber(roomDigitsOf(typed))).toBe(shown)
})

// The second and third rows differ only in the room's number, which turns "ask" into "judge".
it.each([
  ['101', '0', '1001', 'judge'],
  ['1001', '0', '1001', 'ask'],
  ['1001', '1', '1001', 'judge'],
  ['1001', '0', '101', 'examinee'],
])('a room of %s with number %s takes identity %s as %s', (certifiedType, number, identity, role) => {
  expect(roleFor({ certifiedType, number }, identity)).toBe(role)
})

// Refusals are thrown; toThrow accepts a part of the message.
it.each([
  ['101', '101', '只能由老师'],
  ['1001', '2', '当前身份不能加入'],
  ['5', '101', '未知的房间创建者身份'],
])('a room of %s tells identity %s why not', (certifiedType, identity, reason) => {
  expect(() => roleFor({ certifiedType, number: '0' }, identity)).toThrow(reason)
})
