/*
 * Prepares the creator's statistics for display: totals as labelled, grouped numbers and one
 * measure's daily values as a line chart. The table of measures drives both, so a new row there
 * appears in the totals and can be charted.
 */
import { lineChartOption } from '@/common/creator/lineChart'
import { dateBefore, dayLabel } from '@/common/creator/periods'
import { numberOf } from '@/utils/format'
import type { CreatorDataOverview, OverviewDay } from '@contract/creator/statistics'

/**
 * The id is the key in a day's entry and total the key in the overall statistics; `as const` keeps
 * them literal, so that they can index those types.
 */
export const measures = [
  { id: 'PlayCount', name: '播放', total: 'playCount', totalName: '播放量' },
  { id: 'CommentCount', name: '评论', total: 'commentCount', totalName: '评论数' },
  { id: 'LikeCount', name: '点赞', total: 'likeCount', totalName: '点赞数' },
  { id: 'ShareCount', name: '转发', total: 'shareCount', totalName: '转发数' },
] as const

export type Measure = (typeof measures)[number]

/** The first use of `toLocaleString` takes a slow phone a tenth of a second. */
const groupDigits = (count: number) => String(Math.round(count)).replace(/\B(?=(\d{3})+$)/g, ',')

export const totalsOf = ({ totalStatistics }: CreatorDataOverview) =>
  measures.map(({ total, totalName }) => ({
    label: totalName,
    value: groupDigits(numberOf(totalStatistics[total])),
  }))

/**
 * Runs from dateBefore(6) to dateBefore(0), oldest first, with dates but no counts.
 */
const emptyWeek = () => Array.from({ length: 7 }, (_, place) => ({ Date: dateBefore(6 - place) }))

export function overviewOption(dailyData: OverviewDay[] | undefined, { id, name }: Measure) {
  // An empty list is treated like a missing one, so the chart still has seven days on its axis.
  const days: Partial<OverviewDay>[] = dailyData?.length ? dailyData : emptyWeek()
  return lineChartOption({
    name,
    categories: days.map((day) => dayLabel(day.Date ?? '')),
    values: days.map((day) => numberOf(day[id])),
    tooltip: (point) => `${point.name}: ${point.value}`,
    yAxis: { minInterval: 1 },
  })
}
