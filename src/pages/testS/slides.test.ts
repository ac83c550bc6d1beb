/*
 * Checks the swipe threshold, the direction, and that the first and last slides hold.
 */
import { expect, it } from 'vitest'
import { slideAfterSwipe } from './slides'

it.each([
  [1, -50, 1],
  [1, -51, 2],
  [1, 51, 0],
  [0, 200, 0],
  [4, -200, 4],
])('on slide %s a swipe of %s px leads to slide %s', (slide, distance, next) =>
  expect(slideAfterSwipe(slide, distance)).toBe(next),
)
