import type { Visits } from '../routes'

const teacherAndNewcomer = [{ user: '101001' }, { user: '100000' }]

export default {
  'pages/teacherChechIn/teacherChechIn': teacherAndNewcomer,
} satisfies Visits
