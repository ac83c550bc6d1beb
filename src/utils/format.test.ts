/*
 * Pins the texts that the formatters produce, with the clock frozen so that ages can be written as
 * offsets from `now`. URL expectations are built from `$baseURL`, which keeps them valid for
 * whatever server is configured.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  calculatePercentage,
  formatDate,
  formatNickname,
  formatPhoneNumber,
  formatRoomCode,
  formatTime,
  formatUrl,
  formatUrls,
  parseTime,
} from './format'
import { $baseURL } from './request'

/**
 * Built from local parts, as the expected texts are local times too; the rows then hold in any
 * time zone. Months count from 0, so 11 is December.
 */
const now = new Date(2026, 11, 26, 12, 0, 0).getTime()
const SECOND = 1000
const HOUR = 3600 * SECOND

// `formatTime` reads the current time itself, so without the fake clock the ages would drift with
// the real date.
beforeEach(() => vi.useFakeTimers({ now }))
afterEach(() => vi.useRealTimers())

// Ages round up: 45 s is 0.75 minutes and reads 1, 3599 s reads 60 minutes, 23.5 hours read 24. A
// time in the future has a negative age and so falls under the 30-second limit. Timestamps come in
// milliseconds or seconds, also as text.
test.each([
  [now - 29 * SECOND, undefined, '刚刚'],
  [now + HOUR, undefined, '刚刚'],
  [(now - 45 * SECOND) / 1000, undefined, '1分钟前'],
  [String((now - 45 * SECOND) / 1000), undefined, '1分钟前'],
  [now - HOUR + SECOND, undefined, '60分钟前'],
  [now - 23.5 * HOUR, undefined, '24小时前'],
  [now - 25 * HOUR, undefined, '1天前'],
  [new Date(2026, 11, 3, 9, 5).getTime(), undefined, '12月3日9时5分'],
  ['2026-12-03 09:05:00', '{m}/{d} 周{a}', '12/03 周四'],
  ['2026/12/26 11:00:00', undefined, '1小时前'],
  ['2026-12-03', undefined, '12月3日0时0分'],
  ['', undefined, ''],
  ['没有时间', undefined, ''],
])('the age of %s by %s reads %s', (time, pattern, text) => {
  expect(formatTime(time, pattern)).toBe(text)
})

// Only the last letter of a group counts, so {yyyy} equals {y} and {mm} equals {m}.
test.each([
  [now, undefined, '2026-12-26 12:00:00'],
  [now / 1000, '{yyyy}年{mm}月{dd}日', '2026年12月26日'],
  ['2026-01-04 08:09:07', '{h}:{i}:{s} {a}', '08:09:07 日'],
  [undefined, undefined, ''],
])('%s by the pattern %s reads %s', (time, pattern, text) => {
  expect(parseTime(time, pattern)).toBe(text)
})

test('addresses of the server become full ones, others stay', () => {
  expect(formatUrls('a.png, /b/c.png,,//d.png,https://e.cn/f.png')).toEqual([
    `${$baseURL}/a.png`,
    `${$baseURL}/b/c.png`,
    `${$baseURL}/d.png`,
    'https://e.cn/f.png',
  ])
  // Empty and null entries are dropped before the first one is taken, so the third entry wins.
  expect(formatUrl(['', null, '/b.png'])).toBe(`${$baseURL}/b.png`)
  expect(formatUrl(undefined)).toBe('')
})

// The host is removed only when "/uploads/" and a UUID follow. The blog's address has "2024" there
// and keeps its host.
test('an uploaded file is found whatever address its sender knew the server by', () => {
  const path = '/uploads/0b0e9f6e-26a1-4a0c-9d5e-3f1f6a2b7c11_640-480.png'
  expect(formatUrls(['http://localhost:5173', 'https://old.example', ''].map((host) => host + path))).toEqual(
    Array(3).fill($baseURL + path),
  )
  expect(formatUrl('https://blog.example/uploads/2024/a.png')).toBe('https://blog.example/uploads/2024/a.png')
})

// The violin emoji takes two UTF-16 units, so that name has length 7; cutting at 6 would leave
// half of the emoji, which is dropped before the dots. Ten digits share the cuts of nine, at 3 and
// 6, and their last group grows to four.
test.each([
  [formatNickname('一二三四五六'), '一二三四五六'],
  [formatNickname('一二三四五六七'), '一二三四五六...'],
  [formatNickname('一二三四五🎻'), '一二三四五...'],
  [formatNickname('  '), '暂无昵称'],
  [formatNickname(7), '暂无昵称'],
  [formatPhoneNumber('13800000101'), '138****0101'],
  [formatPhoneNumber(''), '***********'],
  [formatPhoneNumber('110'), '110'],
  [formatRoomCode('123456789'), '123 456 789'],
  [formatRoomCode('1234567890'), '123 456 7890'],
  [formatRoomCode('12345678901'), '123 4567 8901'],
  [formatRoomCode('123456789012'), '1234 5678 9012'],
  [formatRoomCode('12345678'), '12345678'],
  [formatDate('2026-03-04 10:00:00'), '2026年03月04日'],
  [formatDate(''), 'N/A'],
  [calculatePercentage(1, 3), '33.33%'],
  [calculatePercentage('1', '3', true), '33.33'],
  [calculatePercentage(0, 0), '-'],
  [calculatePercentage(0, 0, false, 'number'), '0'],
  [calculatePercentage('x', 3), 'Invalid input'],
])('%s is %s', (text, expected) => {
  expect(text).toBe(expected)
})
