/*
 * Opens the course and wallet pages as account 101001, through one shared visit. The wallet is
 * opened a second time by the default student.
 */
import type { Visits } from '../routes'

const asTeacher = { user: '101001' }

export default {
  'pages/pushCourse/push/push': asTeacher,
  'pages/pushCourse/submit/submit': asTeacher,
  'pages/pushCourse/list/list': asTeacher,
  'pages/teacherChechIn/wallet/wallet': [asTeacher, {}],
  'pages/teacherChechIn/wallet/withdraw/withdraw': asTeacher,
  'pages/teacherChechIn/wallet/bankAccount/bankAccount': asTeacher,
  'pages/teacherChechIn/wallet/earningsDetail/earningsDetail': asTeacher,
} satisfies Visits
