/*
 * Opened without a query, the answer page has to forward to `page_geme`, so the visit waits there.
 */
import type { Visits } from '../routes'

export default {
  'page_geme/pages/answer/answer': { leadsTo: 'page_geme/pages/page_geme' },
} satisfies Visits
