import type { ExamListItem } from '@contract/exams'

/** Where an exam of the user's list leads: examinees confirm their part, judges review. */
export const examRoute = ({ isCertifiedType }: ExamListItem) =>
  isCertifiedType === '1'
    ? 'page_question/pages/joinExamConfirm/joinExamConfirm'
    : 'page_question/pages/examReviews/examReviews'
