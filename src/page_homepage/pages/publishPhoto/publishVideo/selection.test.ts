/*
 * Checks how far an edge of the selection can move, that the selection keeps its share when the
 * video's length changes, and how times are written.
 */
import { expect, test } from 'vitest'
import { formatTime, moveEdge, timesOf, WHOLE_VIDEO } from './selection'

test.each([
  ['follows the handle', WHOLE_VIDEO, 'start', 0.25, 8, { start: 0.25, end: 1 }],
  ['stops at the start of the video', { start: 0.25, end: 1 }, 'start', -1, 8, WHOLE_VIDEO],
  ['stops at the end of the video', { start: 0, end: 0.5 }, 'end', 2, 8, WHOLE_VIDEO],
  ['keeps two seconds before the end', { start: 0, end: 0.75 }, 'start', 0.9, 8, { start: 0.5, end: 0.75 }],
  ['keeps two seconds after the start', { start: 0.5, end: 1 }, 'end', 0, 8, { start: 0.5, end: 0.75 }],
  ['keeps 20 pixels of a long video', WHOLE_VIDEO, 'end', 0, 3600, { start: 0, end: 0.0625 }],
  ['never narrows a video of under two seconds', WHOLE_VIDEO, 'start', 0.5, 1.5, WHOLE_VIDEO],
  ['stays whole while the length is unknown', WHOLE_VIDEO, 'end', 0.5, 0, WHOLE_VIDEO],
] as const)('an edge %s', (_, selection, edge, position, duration, expected) => {
  expect(moveEdge(selection, edge, position, duration, 320)).toEqual(expected)
})

test('a length that is corrected later keeps the selected share of the video', () => {
  const selection = moveEdge(WHOLE_VIDEO, 'end', 0.5, 8, 320)
  // The end is stored as 0.5, so it moves from 4 to 0.5 * 8.5 = 4.25 seconds.
  expect(timesOf(selection, 8.5)).toEqual({ start: 0, end: 4.25 })
})

test.each([
  [1.9999999, '00:02'],
  [59.9, '00:59'],
  [6000, '100:00'],
  [NaN, '00:00'],
])('%d seconds read %s', (seconds, text) => expect(formatTime(seconds)).toBe(text))
