/*
 * Checks that a named period in the filters becomes the right first and last moment of the query.
 */
import { expect, it } from 'vitest'
import { NO_FILTERS, queryOf } from './filters'

// The rows sit on edges: a Sunday still belongs to the week begun on Monday, February has 29 days
// in 2024, and tomorrow may fall in the next year.
it.each([
  ['thisWeek', '2024-11-17', '2024-11-11', '2024-11-17'],
  ['thisQuarter', '2024-11-30', '2024-10-01', '2024-12-31'],
  ['thisMonth', '2024-02-10', '2024-02-01', '2024-02-29'],
  ['tomorrow', '2024-12-31', '2025-01-01', '2025-01-01'],
])('%s on %s runs from %s to %s', (time, today, first, last) => {
  // The bounds are local day limits turned into UTC text.
  expect(queryOf({ ...NO_FILTERS, time }, new Date(`${today}T12:00`).getTime())).toMatchObject({
    StartTimeFrom: new Date(`${first}T00:00`).toISOString(),
    StartTimeTo: new Date(`${last}T23:59:59.999`).toISOString(),
  })
})
