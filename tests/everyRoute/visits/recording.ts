/*
 * Opens the recording page as the default student, with exam 2100.
 */
import type { Visits } from '../routes'

export default {
  'page_question/pages/examRecording/examRecording': { query: { examId: 2100 } },
} satisfies Visits
