/*
 * Checks the figures computed from answer counts and from singing counts, including empty input.
 */
import { expect, it } from 'vitest'
import { statsOfAnswers, statsOfSinging, type PlateStats } from './plateStats'

const figures = ({ allTotal, completedTopicTotal, noTopicTotal, accuracy, resultAccuracy }: PlateStats) => [
  allTotal,
  completedTopicTotal,
  noTopicTotal,
  accuracy,
  resultAccuracy,
]

// In the last row, accuracy is (3 - 1) / 3 = 66.67 and progress 3 / 9 = 33.33.
it.each([
  [0, 0, 0, [0, 0, 0, '0.00', 0]],
  [4, 1, 0, [4, 1, 3, '100.00', 25]],
  [9, 3, 1, [9, 3, 6, '66.67', 33.33]],
])('%i questions, %i answered, %i of them wrong', (totalQuestions, totalRecords, errorRecords, expected) => {
  expect(figures(statsOfAnswers({ totalQuestions, totalRecords, errorRecords }))).toEqual(expected)
})

it('accepts sight-singing counts as strings or numbers', () => {
  // The pass rate is only formatted; progress is 1 / (1 + 2).
  expect(figures(statsOfSinging({ doneCount: '1', undoneCount: 2, passRate: 87.5 }))).toEqual([3, 1, 2, '87.50', 33.33])
  expect(figures(statsOfSinging({}))).toEqual([0, 0, 0, '0.00', 0])
})
