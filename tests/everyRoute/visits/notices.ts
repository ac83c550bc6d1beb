/*
 * Opens the notice pages. For the likes, the unread count is set in the back end before the page
 * opens, so its first load already meets it.
 */
import type { Visits } from '../routes'

export default {
  'pages/message/likes': { before: (backend) => backend.set('100101', { unreadNotices: { likeMsgCount: 2 } }) },
  'pages/message/exam': { user: '101001' },
  'page_homepage/pages/systemMessage/systemMessage': [{}, { user: '101001' }],
  'page_homepage/pages/attentionAndFans/attentionAndFans': { query: { type: 2, id: '100101', size: 1 } },
} satisfies Visits
