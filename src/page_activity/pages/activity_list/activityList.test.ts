import { expect, it } from 'vitest'
import { NO_FILTERS, queryOf } from './filters'
import { formatActivityItem } from './listItem'

it.each([
  ['thisWeek', '2024-11-17', '2024-11-11', '2024-11-17'],
  ['thisQuarter', '2024-11-30', '2024-10-01', '2024-12-31'],
  ['thisMonth', '2024-02-10', '2024-02-01', '2024-02-29'],
  ['tomorrow', '2024-12-31', '2025-01-01', '2025-01-01'],
])('%s on %s runs from %s to %s', (time, today, first, last) => {
  expect(queryOf({ ...NO_FILTERS, time }, new Date(`${today}T12:00`).getTime())).toMatchObject({
    StartTimeFrom: new Date(`${first}T00:00`).toISOString(),
    StartTimeTo: new Date(`${last}T23:59:59.999`).toISOString(),
  })
})

it.each([
  [0, 'enrolling'],
  ['3', 'finished'],
  [7, 'enrolling'],
  ['Approved', 'enrolling'],
  [undefined, 'ongoing'],
  ['CANCELLED', 'canceled'],
  ['Pending', 'pending'],
])('the status %s is shown as %s', (status, word) => {
  expect(formatActivityItem({ id: 1, status }).status).toBe(word)
})
