/*
 * Opens the activity page twice as the default student, for ids 1 and 3.
 */
import type { Visits } from '../routes'

export default {
  'page_activity/pages/activity_detail/activity_detail': [{ query: { id: 1 } }, { query: { id: 3 } }],
} satisfies Visits
