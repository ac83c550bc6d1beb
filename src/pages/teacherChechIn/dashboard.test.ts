/*
 * Checks the helpers behind the creator dashboard: dates, counts, chart options, task buttons and
 * ledger rows. Several tests are tables of input and expected output; the date test also fakes the
 * clock and the time zone, which the hook below restores.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { dateBefore, getDateRange } from '@/common/creator/periods'
import type { ArtScoreEntry, CreatorTask } from '@contract/creator/artScore'
import type { TeacherIndexScores } from '@contract/creator/statistics'
import { formatRecord } from './paymentRecords/records'
import { currentIndexOf, formatNumber, indexTrendOption, metricsOf, radarMaximum, radarOption } from './statistics'
import { calculateProgress, getTaskButtonText } from './tasks'

// Without this the faked date and zone would leak into the later tests.
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

it('takes dates in local time, also before 08:00 in China', () => {
  vi.stubEnv('TZ', 'Asia/Shanghai')
  // Month 4 is May, as Date counts months from 0. At 01:00 in Shanghai it is still 30 May in UTC,
  // so a helper working in UTC would give 2025-05-29 for yesterday.
  vi.setSystemTime(new Date(2025, 4, 31, 1))
  expect(dateBefore(1)).toBe('2025-05-30')
  // Both ends count: 2 May to 31 May are 30 days.
  expect(getDateRange(30)).toEqual({ startDate: '2025-05-02', endDate: '2025-05-31' })
})

it.each([
  [undefined, '0'],
  [9999, '9999'],
  [10_000, '1.0万'],
  ['123456', '12.3万'],
])('shows the count %s as %s', (count, text) => expect(formatNumber(count)).toBe(text))

// For 84 the extra fifth gives 100.8, rounded up to 101, which just misses 100 and moves on to
// 250. For 0 the minimum of 20 applies and leads to 25.
it.each([
  [0, 25],
  [20, 25],
  [50, 100],
  [84, 250],
  [300, 500],
])('a radar whose largest value is %s ends at %s', (largest, maximum) => expect(radarMaximum(largest)).toBe(maximum))

it('reads the index only from a record with both the changes and the scores', () => {
  // The changes come first and the scores second; 431.9 is cut to 431, not rounded.
  const record = [{ PlayScore: '-2.5', LikeScore: 4 }, { DailyIndex: '431.9' }] as unknown as TeacherIndexScores[]
  // The record has no change for comments, hence the 0; likes and followers both read LikeScore,
  // hence the two 4s.
  expect(metricsOf({ record }).map(({ change }) => change)).toEqual([-2.5, 0, 4, 4])
  expect(currentIndexOf({ record })).toBe(431)
  expect(
    radarOption({ record })
      .radar.indicator.map(({ name }) => name)
      .slice(0, 3),
  ).toEqual(['播放 {fall|-2.5%}', '粉丝 {rise|+4%}', '互动'])
  // A record of one element counts as missing, so even the change it holds reads 0.
  expect(metricsOf({ record: record.slice(0, 1) })[0]).toMatchObject({ count: '0', change: 0 })
})

it('draws a trend without points as one zero, and keeps the month average within the axis', () => {
  expect(indexTrendOption({ trendData: [] })).toMatchObject({
    series: { data: [0] },
    yAxis: { max: 100, interval: 20 },
  })
  // The average, not the single point, decides the height of this axis.
  const option = indexTrendOption({ trendData: [{ date: '2025-05-01', number: '80' }], lastMonthAvgIndex: '210.5' })
  expect(option.yAxis).toMatchObject({ max: 300, interval: 60 })
})

// Two of five steps make 40 per cent. A target of 0, or another task with the same numbers, gives
// 0.
it.each([
  [{ TaskID: 7, TaskTargetIndex: 5, CompletedCount: 2 }, '去邀请', 40],
  [{ TaskID: 7, TaskTargetIndex: 0, CompletedCount: 2 }, '去邀请', 0],
  [{ TaskID: 8, TaskTargetIndex: 5, CompletedCount: 2, TaskIocnName: '打卡' }, '打卡', 0],
  [{ TaskID: 8, TaskIocnName: '打卡', IsCompleted: true }, '已完成', 0],
  [{ TaskID: 8 }, '去完成', 0],
])('the task %j has the button %s and a progress of %s', (task, text, progress) => {
  expect([getTaskButtonText(task as CreatorTask), calculateProgress(task as CreatorTask)]).toEqual([text, progress])
})

// The title falls back from the type name to the type with the exchange ID, then to the bare type.
// A time that can't be parsed becomes an empty text.
it.each([
  [{ ArtTypeName: '签到', CreateTime: '2025-03-05 08:07:00' }, '签到', '3月5日 08:07'],
  [{ TaskExchangeID: 3, CreateTime: 'soon' }, 'task-3', ''],
  [{}, 'task', ''],
])('the ledger entry %j reads %s, %s', (entry, title, time) => {
  expect(formatRecord({ ArtType: 'task', ...entry } as ArtScoreEntry)).toMatchObject({ title, time })
})
