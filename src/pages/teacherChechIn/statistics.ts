/*
 * Turns creator statistics into display texts, metric cells, a radar against the average of the
 * same level, and an index trend. Figures may be numbers, strings or missing, so they pass through
 * `numberOf` or `integerOf` before any arithmetic. `indexOf` splits the record for the cells, the
 * current index and the radar, so these agree on when a record is usable.
 */
import { ACCENT, lineChartOption } from '@/common/creator/lineChart'
import { dateBefore } from '@/common/creator/periods'
import { numberOf, shortCount } from '@/utils/format'
import { timeText } from '@/utils/timeUtils'
import type { CreatorStatsSummary, IndexTrend } from '@contract/creator/statistics'

type Stats = Partial<CreatorStatsSummary>

const dimensions = [
  ['播放', 'PlayScore'],
  ['粉丝', 'LikeScore'],
  ['互动', 'InteractionUserCount'],
  ['活跃度', 'ActiveScore'],
  ['内容', 'UploadScore'],
] as const

/**
 * Cuts toward zero, so a score isn't shown as reached before it is.
 */
const integerOf = (value?: number | string) => Math.trunc(numberOf(value))

export const formatNumber = (value?: number | string) => shortCount(integerOf(value), '万')

export const formatDate = (text?: string) => timeText(text, 'YYYY年M月D日')

/**
 * Only a rise needs its sign added, as a negative number brings its own: 4 gives +4% and -2.5
 * gives -2.5%.
 */
export const formatChange = (change: number) => `${change > 0 ? '+' : ''}${change}%`

/**
 * The record is an ordered pair, changes before scores. With fewer than two elements both come
 * back undefined, so neither half is used without the other.
 */
function indexOf({ record }: Stats) {
  const [changes, current] = record && record.length >= 2 ? record : []
  return { changes, current }
}

export const currentIndexOf = (stats: Stats) => integerOf(indexOf(stats).current?.DailyIndex)

export function metricsOf(stats: Stats) {
  const { plays, comments, likes, followers } = stats
  const { changes } = indexOf(stats)
  const cells = [
    ['播放量', plays?.historical, plays?.dailyNew, changes?.PlayScore],
    ['评论', comments?.historical, comments?.dailyNew, changes?.CommentScore],
    ['点赞', likes?.beforeToday, likes?.todayNew, changes?.LikeScore],
    ['粉丝总数', followers?.beforeToday, followers?.todayNew, changes?.LikeScore],
  ] as const
  return cells.map(([label, count, growth, change]) => ({
    label,
    count: formatNumber(count),
    growth: numberOf(growth),
    change: numberOf(change),
  }))
}

/** A round number with some room above the largest value, which five rings divide evenly. */
export function radarMaximum(largest: number) {
  // The minimum of 20 keeps the logarithm below finite when the scores are all 0.
  const least = Math.max(Math.ceil(1.2 * largest), 20)
  // The power of ten at or below a fifth of `least`. That fifth is under 10 units, so `least` is
  // under 50 units and `find` has a match. For 300, `least` is 360 and the unit 10, so 50, 100 and
  // 250 are too small and 500 is taken.
  const unit = 10 ** Math.floor(Math.log10(least / 5))
  return [5, 10, 25, 50].map((factor) => factor * unit).find((maximum) => maximum >= least)!
}

export function radarOption(stats: Stats) {
  const { changes, current } = indexOf(stats)
  // The average is read only if there are scores of one's own; without them both series are zeros
  // rather than an average standing alone.
  const [mine, average] = [current, current && stats.sameLevelAvg].map((scores) =>
    dimensions.map(([, field]) => integerOf(scores?.[field])),
  )
  // Both series share this maximum, so an average above one's own scores still fits.
  const max = radarMaximum(Math.max(...mine!, ...average!))
  const indicator = dimensions.map(([name, field]) => {
    const change = numberOf(changes?.[field])
    // `rise` and `fall` select the text styles in `rich` below; a change of 0 leaves the plain
    // name.
    return { name: change ? `${name} {${change > 0 ? 'rise' : 'fall'}|${formatChange(change)}}` : name, max }
  })
  const rich = { rise: { color: ACCENT, fontSize: 10 }, fall: { color: 'var(--color-success)', fontSize: 10 } }
  return {
    radar: {
      indicator,
      shape: 'circle',
      radius: '60%',
      splitNumber: 5,
      axisNameGap: 6,
      axisName: { rich },
      splitArea: { show: false },
    },
    series: {
      type: 'radar',
      silent: true,
      data: [
        {
          name: '同级平均指数',
          value: average,
          symbol: 'none',
          lineStyle: { width: 0 },
          areaStyle: { color: 'var(--color-violet)', opacity: 0.3 },
        },
        {
          name: '我的指数',
          value: mine,
          symbolSize: 5,
          itemStyle: { color: ACCENT },
          lineStyle: { type: 'dashed', width: 1.5 },
        },
      ],
    },
  }
}

export function indexTrendOption({ trendData, lastMonthAvgIndex }: Partial<IndexTrend>) {
  // Without points the chart gets a single zero for today, which also keeps `Math.max` and the
  // categories from working on an empty list.
  const points = trendData?.length ? trendData : [{ date: dateBefore(0), number: 0 }]
  const values = points.map(({ number }) => numberOf(number))
  const average = numberOf(lastMonthAvgIndex)
  // Rounded up to a full hundred with the average included, or its mark line could lie above the
  // axis: 80 and 210.5 give 300. If all values are 0 the product is 0, and `||` makes it 100.
  const max = 100 * Math.ceil(Math.max(...values, average) / 100) || 100
  return lineChartOption({
    name: '当日指数',
    categories: points.map(({ date }) => date ?? ''),
    values,
    // An average of 0 is treated as absent, so its row is left out.
    tooltip: ({ name, value }) => `${name}\n当日指数：${value}${average ? `\n月平均：${average}` : ''}`,
    xAxis: {
      axisLabel: {
        interval: Math.floor(points.length / 7),
        hideOverlap: true,
        // Drops the year from the label: 2025-05-01 becomes 05-01.
        formatter: (date: string) => date.replace(/^\d{4}-/, ''),
      },
    },
    yAxis: { min: 0, max, interval: 10 * Math.ceil(max / 50) },
    series: {
      smooth: false,
      markLine: {
        silent: true,
        symbol: 'none',
        label: { position: 'insideStartTop', color: ACCENT },
        data: [{ yAxis: average }],
      },
    },
  })
}
