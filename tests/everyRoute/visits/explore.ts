/*
 * Opens the topic page with an id and a title, then with another id alone.
 */
import type { Visits } from '../routes'

export default {
  'pages/linkTopics/linkTopics': [{ query: { topicID: 1, topicTitle: '声乐打卡' } }, { query: { topicID: 999 } }],
} satisfies Visits
