/*
 * Opens three statistics pages as two accounts each, through one shared list of visits. The page
 * about a single video is opened once, with its id.
 */
import type { Visits } from '../routes'

const teacherAndNewcomer = [{ user: '101001' }, { user: '100000' }]

export default {
  'pages/teacherChechIn/teacherChechIn': teacherAndNewcomer,
  'pages/teacherChechIn/paymentRecords/paymentRecords': teacherAndNewcomer,
  'page_homepage/pages/dataMarket/dataMarket': teacherAndNewcomer,
  'page_homepage/pages/videoDataAnalysis/videoDataAnalysis': { user: '101001', query: { id: 1 } },
} satisfies Visits
