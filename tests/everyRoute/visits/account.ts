/*
 * Opens the pages for signing in with nobody signed in, which `user: null` asks for. The last two
 * routes are opened by the default student, one of them with two values of `page`.
 */
import type { Visits } from '../routes'

export default {
  'pages/login/login': { user: null },
  'pages/login/registration': { user: null },
  'pages/login/forget-password': { user: null },
  'pages/mobileLogin/mobileLogin': { user: null },
  'pages/weixinLogin/weixinLogin': { user: null },
  'page_homepage/pages/changeNumber/changeNumber': [{ query: { page: '邮箱账号' } }, { query: { page: '重设密码' } }],
  'page_homepage/pages/terms/terms': { query: { type: 1 } },
} satisfies Visits
