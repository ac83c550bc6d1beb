/**
 * Builds the options object for a chart with a single line. The shared grid, the accent colour and
 * the fading fill are the defaults, and a caller's own axis and series settings are spread after
 * them, so their keys win.
 */
export const ACCENT = 'var(--color-accent)'

/** What a tooltip's formatter gets for each series. */
export interface TooltipPoint {
  name: string
  seriesName: string
  value: number
}

/**
 * Categories and values pair up by position, so both need the same order and length.
 */
interface LineChart {
  name: string
  categories: string[]
  values: number[]
  tooltip: (point: TooltipPoint) => string
  /**
   * Merged one level deep only: a given `axisLabel` is added, while a given `data` replaces the
   * categories.
   */
  xAxis?: object
  yAxis?: object
  series?: object
}

export const chartGrid = { top: 32, right: 16, bottom: 4, left: 4, outerBoundsMode: 'same' }

const fadingArea = {
  opacity: 0.3,
  color: {
    type: 'linear',
    x2: 0,
    y2: 1,
    colorStops: [
      { offset: 0, color: ACCENT },
      { offset: 1, color: 'rgba(255, 255, 255, 0)' },
    ],
  },
}

/** One line over days, with the area below it filled. */
export const lineChartOption = ({ name, categories, values, tooltip, xAxis, yAxis, series }: LineChart) => ({
  grid: chartGrid,
  tooltip: { trigger: 'axis', formatter: ([point]: [TooltipPoint]) => tooltip(point) },
  xAxis: { type: 'category', data: categories, boundaryGap: false, ...xAxis },
  yAxis: { type: 'value', splitLine: { lineStyle: { type: 'dashed' } }, ...yAxis },
  series: {
    type: 'line',
    name,
    data: values,
    color: ACCENT,
    smooth: true,
    smoothMonotone: 'x',
    showSymbol: values.length === 1,
    areaStyle: fadingArea,
    emphasis: { disabled: true },
    ...series,
  },
})
