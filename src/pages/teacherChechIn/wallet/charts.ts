/*
 * Turns month entries into chart options with matching legends: a line trend, a ring of
 * transaction types or bars, chosen by name from `walletCharts`. Amounts are converted to cents
 * and divided by 100 only at the end, which keeps float errors out of the sums. The trend and the
 * bars sort the months oldest first, whatever order they arrive in; the ring adds up all given
 * months in one direction.
 */
import { chartGrid, type TooltipPoint } from '@/common/creator/lineChart'
import { centsOf, formatAmount } from '@/common/wallet/amounts'
import { directionNames, hasFailed, monthLabel, type Direction, type MonthEntry } from './monthEntries'

export type ChartType = 'trend' | 'pie' | 'bar'

interface WalletChart {
  option: Record<string, unknown>
  legends: { name: string; color: string }[]
}

const colorOf = (token: string) => `var(--color-${token})`

const CHART_PALETTE = ['exam', 'success', 'gold-dark', 'accent', 'violet', 'mute'].map(colorOf)
/**
 * Up to four month labels lie level; from five on they are turned by 45 degrees.
 */
const MAX_LEVEL_LABELS = 4

/**
 * Expenses arrive as negative amounts; `sign` makes them positive for the ring, where a negative
 * slice can't be drawn.
 */
const directions = {
  income: { field: 'TotalIncome', sign: 1, color: colorOf('success') },
  expense: { field: 'TotalExpense', sign: -1, color: colorOf('accent') },
} as const

const legendOf = (direction: Direction) => ({ name: directionNames[direction], color: directions[direction].color })

/**
 * Sorts a copy, as `sort` would reorder the caller's array. Comparing as text is enough because
 * "YYYY-MM" sorts by date.
 */
const oldestFirst = (months: MonthEntry[]) => [...months].sort((a, b) => a.month.localeCompare(b.month))

/** In yuan, oldest first; expenses are negative. */
const monthlyTotals = (months: MonthEntry[], direction: Direction) =>
  oldestFirst(months).map((entry) => centsOf(entry[directions[direction].field]) / 100)

/**
 * The labels use the same `oldestFirst` as `monthlyTotals`, so a label and its value share an
 * index; changing the order in one place alone would mislabel the data.
 */
const monthAxes = (months: MonthEntry[], axisLabel = {}) => ({
  grid: chartGrid,
  xAxis: { type: 'category', data: oldestFirst(months).map(({ month }) => monthLabel(month)), axisLabel },
  yAxis: { type: 'value' },
  tooltip: {
    trigger: 'axis',
    // The hovered month brings one point per series; the name of the first serves as the heading.
    formatter: (points: TooltipPoint[]) =>
      [points[0]?.name, ...points.map(({ seriesName, value }) => `${seriesName}：¥${formatAmount(value)}`)].join('\n'),
  },
})

/**
 * Draws both directions together, so it takes no `direction` and the one passed through
 * `walletCharts` has no effect.
 */
function trendChart(months: MonthEntry[]): WalletChart {
  const both = ['income', 'expense'] as const
  const series = both.map((direction) => ({
    ...legendOf(direction),
    type: 'line',
    data: monthlyTotals(months, direction),
    smooth: true,
    smoothMonotone: 'x',
    symbol: 'circle',
    symbolSize: 6,
    lineStyle: { width: 3 },
    emphasis: { disabled: true },
  }))
  return { option: { ...monthAxes(months), series }, legends: both.map(legendOf) }
}

/** The types in the order of their first appearance, each with its amount over all months. */
function aggregateLogTypeData(months: MonthEntry[], direction: Direction) {
  const { field, sign } = directions[direction]
  // A Map keeps the order of insertion, which decides the order of the slices and so their
  // colours.
  const sums = new Map<string, number>()
  for (const group of months.flatMap(({ logTypeTotals }) => logTypeTotals).filter((group) => !hasFailed(group)))
    sums.set(group.Description, (sums.get(group.Description) ?? 0) + sign * centsOf(group[field]))
  // Totals of 0 or less are left out, as they would make an empty slice and a needless legend.
  return [...sums].filter(([, cents]) => cents > 0).map(([name, cents]) => ({ name, value: cents / 100 }))
}

function pieChart(months: MonthEntry[], direction: Direction): WalletChart {
  // The palette has six colours, so a seventh type takes the first one again.
  const segments = aggregateLogTypeData(months, direction).map((segment, place) => ({
    ...segment,
    color: CHART_PALETTE[place % CHART_PALETTE.length]!,
  }))
  // Each slice carries its colour inside `itemStyle`, while the segments keep it at the top level
  // for the legends.
  const series = {
    type: 'pie',
    name: '交易类型',
    radius: ['40%', '70%'],
    label: { formatter: '{b}\n{d}%', overflow: 'none' },
    labelLine: { length: 8, length2: 6 },
    emphasis: { itemStyle: { color: 'inherit', shadowBlur: 10, shadowColor: 'rgba(32, 36, 46, 0.3)' } },
    data: segments.map(({ color, ...segment }) => ({ ...segment, itemStyle: { color } })),
  }
  return { option: { tooltip: { trigger: 'item', formatter: '{a}\n{b}: ¥{c} ({d}%)' }, series }, legends: segments }
}

function barChart(months: MonthEntry[], direction: Direction): WalletChart {
  // The bars show size only, so expenses lose their sign and point upwards: -3.2 becomes 3.2.
  const series = {
    type: 'bar',
    name: '金额',
    data: monthlyTotals(months, direction).map(Math.abs),
    barWidth: '60%',
    itemStyle: { color: directions[direction].color, borderRadius: [4, 4, 0, 0] },
    emphasis: { disabled: true },
  }
  // An interval of 0 forces each label to show, so a longer row of them needs the tilt to avoid
  // overlapping.
  const axisLabel = { interval: 0, rotate: months.length > MAX_LEVEL_LABELS ? 45 : 0 }
  return { option: { ...monthAxes(months, axisLabel), series }, legends: [legendOf(direction)] }
}

export const walletCharts: Record<ChartType, (months: MonthEntry[], direction: Direction) => WalletChart> = {
  trend: trendChart,
  pie: pieChart,
  bar: barChart,
}
