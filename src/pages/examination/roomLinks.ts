import { openPage } from '@/shell/pageStack'

export const openInvigilation = (testRoomID: number, subjectID: number) =>
  openPage('page_examinationVideo/pages/exnVideoPlay', { rush: 2, testRoomID, subjectID })

export const openScoreList = (room: { ID: number; subjectName: string }) =>
  openPage('page_examinationVideo/pages/examScore', { data: JSON.stringify(room) })
