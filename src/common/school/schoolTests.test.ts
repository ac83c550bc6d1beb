/*
 * Checks the time texts, the marking of repeated names, and an examinee's state for one take or
 * all together.
 */
import { expect, test } from 'vitest'
import { markDuplicateNames } from './examineeNames'
import { examineeState } from './examineeState'
import { formatMinute, roomTimeSpan } from './schoolTests'

test('times lose their seconds, and the end of a room within 24 hours its day', () => {
  expect(formatMinute(' 2025-06-01   09:05:33')).toBe('2025-06-01 09:05')
  expect(roomTimeSpan({ testStartTime: '2025-06-01 22:00:00', testEndTime: '2025-06-02 00:30:00' })).toBe(
    '2025-06-01 22:00 - 00:30',
  )
  // These 58 hours count as two whole days, so the end keeps its date.
  expect(roomTimeSpan({ testStartTime: '2025-06-01 08:00:00', testEndTime: '2025-06-03 18:00:00' })).toBe(
    '2025-06-01 08:00 - 2025-06-03 18:00',
  )
})

test('repeats of a name are marked, and every row of a refused name', () => {
  // The second name is trimmed before the comparison, so it repeats the first; 乙 occurs once and
  // is marked only as refused.
  const rows = ['甲', '甲 ', '乙', '丙', '甲'].map((testStudentName) => ({ testStudentName }))
  expect(markDuplicateNames(rows, ['乙']).map((row) => row.duplicateName)).toEqual([false, true, true, false, true])
})

// In the last row `every` holds for an empty list, so no takes count as completed.
test.each([
  [1, [1], undefined, 'absent'],
  [0, [1, 0], undefined, 'pending'],
  [0, [1, 0], 0, 'completed'],
  [0, [1, 0], 1, 'pending'],
  [0, [], undefined, 'completed'],
])('absence %i with takes %j, asked for take %s, is %s', (isAbsence, isRecorded, take, state) => {
  expect(examineeState({ isAbsence, isRecorded }, take)).toBe(state)
})
