/*
 * Opens the message page as three accounts, and the chat with and without a `targetUser`.
 */
import type { Visits } from '../routes'

export default {
  'pages/message/message': [{}, { user: '100000' }, { user: '100001' }],
  'pages/message/chat': [{ query: { targetUser: '101001' } }, {}],
} satisfies Visits
