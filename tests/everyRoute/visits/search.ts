/*
 * Opens the search without a query, then with a music type's id and name.
 */
import type { Visits } from '../routes'

export default {
  'pages/aggregateSearch/aggregateSearch': [{}, { query: { musicTypeId: 3, musicTypeName: '钢琴' } }],
} satisfies Visits
