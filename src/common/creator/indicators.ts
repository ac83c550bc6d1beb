/*
 * Turns creator statistics into display data: `indicatorCards` builds the summary cards from the
 * totals, and `indicatorOption` builds a line chart of one indicator over several days. Both read
 * missing numbers as 0, so incomplete records still produce output.
 */
import { numberOf } from '@/utils/format'
import type { IndicatorDay, IndicatorDetails } from '@contract/creator/statistics'
import { lineChartOption } from './lineChart'
import { dayLabel } from './periods'

/**
 * Each `id` is also the field read from a day's record, so it must match the contract's spelling.
 * `as const` keeps the ids as literal types, which lets the compiler check that access.
 */
export const indicators = [
  { id: 'ValidPlayCount', name: '有效播放率', unit: '%' },
  { id: 'ActiveUsersCount', name: '活跃人数', unit: '人' },
  { id: 'AveragePlayTime', name: '人均播放时长', unit: 's' },
  { id: 'LikeRate', name: '点赞率', unit: '%' },
  { id: 'CompletionRate', name: '完播率', unit: '%' },
  { id: 'ReplayRate', name: '复播率', unit: '%' },
] as const

type Indicator = (typeof indicators)[number]

/** Without a sign; zero has no decimal. */
const withUnit = (value: number | undefined, unit: string) =>
  `${numberOf(value) ? Math.abs(numberOf(value)).toFixed(1) : 0}${unit}`

export function indicatorCards(details: Partial<IndicatorDetails>) {
  const cards = [
    ['有效播放率', `${details.validPlayCount ?? 0}次`, details.validPlayChangeRate],
    ['活跃人数', `${details.activeUsersCount ?? 0}人`, details.activeUsersChangeRate],
    ['人均观看时长', withUnit(details.averagePlayTime, '秒'), details.totalPlayTimeChangeRate],
    ['完播率', withUnit(details.completionRate, '%'), details.completePlayChangeRate],
    ['复播率', withUnit(details.replayRate, '%'), details.replayCountChangeRate],
  ] as const
  return cards.map(([label, value, rate]) => {
    // A missing rate counts as -1 and so points down, while 0 points up. The arrow alone carries
    // the direction, since `withUnit` drops the sign: -3.26 becomes "↓ 3.3%".
    const isRise = (rate ?? -1) >= 0
    return { label, value, isRise, change: `${isRise ? '↑' : '↓'} ${withUnit(rate, '%')}` }
  })
}

export function indicatorOption(days: Partial<IndicatorDay>[], { id, name, unit }: Indicator) {
  const values = days.map((day) => numberOf(day[id]))
  // The axis ends a fifth above the highest value, so a peak of 50 gives 60. The 0.1 keeps its
  // height above zero when all values are 0 or `days` is empty. Points get symbols for up to seven
  // days only.
  return lineChartOption({
    name,
    categories: days.map((day) => dayLabel(day.Date ?? '')),
    values,
    tooltip: (point) => `${point.name}\n${name}: ${point.value}${unit}`,
    yAxis: {
      min: 0,
      max: 1.2 * Math.max(...values, 0.1),
      axisLabel: { showMaxLabel: false, formatter: `{value}${unit}` },
    },
    series: { showSymbol: days.length <= 7, symbolSize: 6, lineStyle: { width: 3 } },
  })
}
