import { expect, it } from 'vitest'
import { barOfTicks } from './useListeningPlayer'

it.each([
  ['3/4', 90, { ticks: 3, interval: 60_000 / 90 }],
  ['6/8', '120', { ticks: 6, interval: 500 }],
  [4, '60', { ticks: 4, interval: 1000 }],
  ['', 90, undefined],
  ['0/4', 90, undefined],
  ['-3/4', 90, undefined],
  ['x', 90, undefined],
  ['3/4', 0, undefined],
  ['3/4', 'schnell', undefined],
])('counts in %s at %s', (beat, bpm, bar) => {
  expect(barOfTicks({ beat, bpm })).toEqual(bar)
})
