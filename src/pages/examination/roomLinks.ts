import { openPage } from '@/shell/pageStack'

/** Once a room has ended nobody is recorded there, but its videos can still be chosen from the album. */
export const openInvigilation = (testRoomID: number, subjectID: number, isEnded?: 1) =>
  openPage('page_examinationVideo/pages/exnVideoPlay', { rush: 2, testRoomID, subjectID, isEnded })

export const openScoreList = (room: { ID: number; subjectName: string }) =>
  openPage('page_examinationVideo/pages/examScore', { data: JSON.stringify(room) })
