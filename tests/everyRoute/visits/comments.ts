/*
 * Opens the detail page as the default student for two ids.
 */
import type { Visits } from '../routes'

export default {
  'pages/explore/detail': [{ query: { id: 1 } }, { query: { id: 2 } }],
} satisfies Visits
