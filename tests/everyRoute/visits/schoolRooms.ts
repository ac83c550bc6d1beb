/*
 * Opens the pages of the school's exam rooms as an administrator or a teacher. The `data` query is
 * JSON with a percent sign in it, a character that addresses use for escapes.
 */
import type { Visits } from '../routes'

const [admin, teacher] = ['100001', '100002']
/**
 * The room is the id's hundreds: 301 gives student 26000301 in room 3, and 601 gives student
 * 26000601 in room 6.
 */
const examinee = (ID: number) => ({ testStudentID: 26_000_000 + ID, testRoomID: Math.floor(ID / 100) })

export default {
  'page_examinationVideo/pages/exnVideoPlay': [3, 5].map((testRoomID) => ({
    user: teacher,
    query: { rush: 2, testRoomID },
  })),
  'page_examinationVideo/pages/examScore': { user: admin, query: { data: '{"ID":6,"subjectName":"100%声乐"}' } },
  'page_examinationVideo/pages/examScoreDetail': [
    { user: teacher, query: examinee(301) },
    { user: admin, query: examinee(601) },
  ],
  'page_examinationVideo/pages/webView/webView': { query: { pageJump: '/pages/selectFile/selectFile' } },
  'page_VideoWarehouse/pages/listVideo': { user: teacher, query: { mkey: 3 } },
} satisfies Visits
