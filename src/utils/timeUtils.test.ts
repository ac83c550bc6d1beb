/*
 * Pins every clock-dependent text of the time helpers to one frozen moment, a Saturday at 23:00.
 * Inputs are either counted back from that moment or written as fixed dates around it, so both
 * 24-hour periods and calendar days are tested near their limits. Missing, unreadable and future
 * times are covered as well.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { calendar, dayjs, detailed, friendly, fromNow, secondsToHHMMSS, timeText } from './timeUtils'

const now = new Date(2026, 11, 26, 23, 0, 0)

beforeEach(() => vi.useFakeTimers({ now }))
afterEach(() => vi.useRealTimers())

const ago = (count: number, unit: dayjs.ManipulateType) =>
  dayjs(now).subtract(count, unit).format('YYYY-MM-DD HH:mm:ss')

// Ages are cut to whole units: 299 seconds are 4 minutes, below the limit of 5, and 47 hours are
// one day. A future time has a negative age and so falls under the first limit.
test.each([
  [ago(299, 'second'), '刚刚'],
  [ago(-3, 'hour'), '刚刚'],
  [ago(5, 'minute'), '5分钟前'],
  [ago(59, 'minute').replaceAll('-', '/'), '59分钟前'],
  [ago(1439, 'minute'), '23小时前'],
  [ago(47, 'hour'), '昨天 00:00'],
  [ago(48, 'hour'), '前天 23:00'],
  [ago(3, 'day'), '3天前'],
  [ago(10, 'day'), '12月16日 23:00'],
  [ago(11, 'month'), '01月26日 23:00'],
  [ago(13, 'month'), '2025-11-26 23:00'],
  ['', ''],
])('fromNow of %s is %s', (time, text) => {
  expect(fromNow(time)).toBe(text)
})

test('an unreadable time is logged and shows nothing', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  expect(fromNow('昨晚')).toBe('')
  expect(friendly('昨晚')).toBe('')
  expect(log).toHaveBeenCalledWith('Invalid date:', '昨晚')
})

test('friendly counts calendar days', () => {
  expect(friendly('2026-12-26 00:30:00')).toBe('今天 00:30')
  expect(friendly('2026-12-26 22:20:00')).toBe('40分钟前')
  expect(friendly('2026-12-27 08:00:00')).toBe('12月27日 08:00')
  expect(friendly('2025/12/30 08:00:00')).toBe('2025年12月30日 08:00')
  // One minute past midnight the post is only two minutes old, but the calendar day decides before
  // the minutes do.
  vi.setSystemTime(new Date(2026, 11, 27, 0, 1))
  expect(friendly('2026-12-26 23:59:00')).toBe('昨天 23:59')
})

test.each([
  ['2026-12-26 08:00', '今天 08:00'],
  ['2026-12-27 08:00', '明天 08:00'],
  ['2026-12-29 08:00', '星期二 08:00'],
  ['2026-12-25 08:00', '昨天 08:00'],
  ['2026-12-22 08:00', '上周 星期二 08:00'],
  ['2026-10-01 08:00', '2026年10月01日 08:00'],
])('calendar of %s is %s', (time, text) => {
  expect(calendar(time)).toBe(text)
})

// 1445 minutes are 1 day, 0 hours and 5 minutes; parts that are zero are left out.
test.each([
  [ago(1445, 'minute'), '1天5分钟前'],
  [ago(40, 'day'), '40天前'],
  [ago(30, 'second'), '刚刚'],
  [ago(-2, 'hour'), '刚刚'],
])('detailed of %s is %s', (time, text) => {
  expect(detailed(time)).toBe(text)
})

test.each([
  [0, '00:00'],
  [59, '00:59'],
  [3600, '01:00:00'],
  [3661, '01:01:01'],
])('%s seconds are %s', (seconds, text) => {
  expect(secondsToHHMMSS(seconds)).toBe(text)
})

test.each([undefined, null, '', 'never'])('the time %j shows as nothing, not as the present', (time) =>
  expect(timeText(time, 'HH:mm')).toBe(''),
)

test.each([NaN, -7])('%d seconds show as none', (seconds) => expect(secondsToHHMMSS(seconds)).toBe('00:00'))
