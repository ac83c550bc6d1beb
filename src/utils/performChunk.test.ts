/*
 * Checks the slicing with a scheduler that calls back at once, so everything finishes before the
 * expectations run.
 */
import { expect, test, vi } from 'vitest'
import { performChunk } from './performChunk'

test('tasks run in order, as many in each slice as it has time for', () => {
  const slices: number[][] = []
  performChunk(
    5,
    (task) => slices.at(-1)!.push(task),
    (slice) => {
      slices.push([])
      // The time left is 2 minus the tasks done in this slice: 2, 1, then 0, which ends it.
      slice(() => 2 - slices.at(-1)!.length)
    },
  )
  expect(slices).toEqual([[1, 2], [3, 4], [5]])
})

test('no tasks ask for no slice', () => {
  const scheduler = vi.fn()
  expect(performChunk(0, vi.fn(), scheduler)).toBe(false)
  expect(scheduler).not.toHaveBeenCalled()
})
