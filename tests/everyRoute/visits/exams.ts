/*
 * Opens the exam pages in the roles of examinee and teacher, with the queries that they need.
 * Where a page is opened without a query, it is visited by two accounts.
 */
import type { Visits } from '../routes'

/**
 * Kept as query objects, so that they can be spread into larger ones: `{ ...running, studentId:
 * '100201' }` carries both examId 2100 and the student.
 */
const [running, scored] = [{ examId: 2100 }, { examId: 2094 }]
const teacher = '101001'

export default {
  'page_question/pages/joinExam/joinExam': [{}, { user: '100002' }],
  'page_question/pages/createExamRoom/createExamRoom': [{}, { user: teacher }],
  'page_question/pages/inviteUser/inviteUser': { user: teacher, query: { type: 1001 } },
  'page_question/pages/joinExamConfirm/joinExamConfirm': { query: running },
  'page_question/pages/perEaxmTips/perEaxmTips': { query: running },
  'page_question/pages/examReviews/examReviews': { user: teacher, query: scored },
  'page_question/pages/examScoring/examScoring': { user: teacher, query: { ...running, studentId: '100201' } },
  'page_question/pages/examDetails/examDetails': { query: { ...scored, studentUserCode: '100101' } },
} satisfies Visits
