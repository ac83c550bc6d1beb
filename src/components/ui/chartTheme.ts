/** The design tokens as an ECharts theme. Series take their colours in the order of `color`. */
export function chartTheme(colorOf: (token: string) => string, fontFamily: string) {
  const caption = { color: colorOf('mute'), fontSize: 12 }
  const hairline = { lineStyle: { color: colorOf('line') } }
  const axis = { axisLine: hairline, splitLine: hairline, axisTick: { show: false }, axisLabel: caption }
  return {
    color: ['exam', 'accent', 'gold', 'success', 'violet', 'mute'].map(colorOf),
    textStyle: { fontFamily, color: colorOf('ink') },
    animationDuration: 500,
    categoryAxis: axis,
    valueAxis: axis,
    legend: { textStyle: caption },
    // Drawn, not written as markup: names in a chart may be outside text.
    tooltip: { renderMode: 'richText', confine: true },
    pie: { label: caption, itemStyle: { borderColor: 'white', borderWidth: 2 } },
    radar: {
      axisLine: hairline,
      splitLine: hairline,
      axisName: caption,
      splitArea: { areaStyle: { color: ['transparent', colorOf('paper')] } },
    },
  }
}
