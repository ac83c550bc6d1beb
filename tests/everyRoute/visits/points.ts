/*
 * Opens three pages as the default student and as account 100000, and the exchange page without an
 * id, then with 1 and 5.
 */
import type { Visits } from '../routes'

const usedAndNew = [{}, { user: '100000' }]

export default {
  'pages/velmora-center/velmora-center': usedAndNew,
  'pages/velmora-center/my-dressing': usedAndNew,
  'pages/velmora-center/record': usedAndNew,
  'pages/velmora-center/exchange-detail': [{}, ...[1, 5].map((id) => ({ query: { id } }))],
} satisfies Visits
