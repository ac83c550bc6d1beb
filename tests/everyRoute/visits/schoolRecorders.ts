/*
 * Opens the recorder page as account 100002 with an examinee's details, then as the default
 * student without them.
 */
import type { Visits } from '../routes'

const info = JSON.stringify({ ID: 501, num: 1, testStudentName: '张三', isRecorded: [0, 0], testRoomID: 5 })

export default {
  'page_examinationVideo/pages/getUserMedia_h5': [{ query: { info }, user: '100002' }, {}],
} satisfies Visits
