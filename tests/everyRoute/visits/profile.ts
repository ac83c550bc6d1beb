/*
 * Opens the profile pages, either as two accounts or with two values of `userCode`.
 */
import type { Visits } from '../routes'

export default {
  'pages/userHome/userHome': [{}, { user: '101001' }],
  'pages/userDetails/userDetails': [{ query: { userCode: '101001' } }, { query: { userCode: '100002' } }],
  'pages/InviteCode/InviteCode': [{}, { user: '101001' }],
} satisfies Visits
