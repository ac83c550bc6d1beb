/*
 * Checks card texts and chart options for missing, zero and negative values.
 */
import { expect, it } from 'vitest'
import { indicatorCards, indicatorOption, indicators } from './indicators'

it('writes each card with its unit; a missing change points down, a change of 0 up', () => {
  // A rate of 0 and a missing one both print 0%, so only the arrow differs; -3.26 loses its sign
  // and rounds to 3.3.
  const details = { validPlayCount: 12, validPlayChangeRate: 0, averagePlayTime: 41, totalPlayTimeChangeRate: -3.26 }
  expect(indicatorCards(details).map(({ value, change }) => `${value} ${change}`)).toEqual([
    '12次 ↑ 0%',
    '0人 ↓ 0%',
    '41.0秒 ↓ 3.3%',
    '0% ↓ 0%',
    '0% ↓ 0%',
  ])
})

it('draws a missing value as 0, on an axis that still has a height', () => {
  // With 0 as the only value, the floor of 0.1 sets the top to 1.2 × 0.1 = 0.12.
  expect(indicatorOption([{ Date: '2025-05-01' }], indicators[3])).toMatchObject({
    xAxis: { data: ['5/1'] },
    yAxis: { max: 0.12 },
    series: { name: '点赞率', data: [0] },
  })
})
