/*
 * Opens the course page four times: without a query, then with collection 1, 2 and 4.
 */
import type { Visits } from '../routes'

export default {
  'pages/courseDetails/courseDetails': [{}, ...[1, 2, 4].map((collectionId) => ({ query: { collectionId } }))],
} satisfies Visits
