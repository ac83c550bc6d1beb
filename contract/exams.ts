import { data, endpoint } from './endpoint'
import { optionalText, paging, text } from './fields'

export interface ExamListItem {
  id: number
  examinationName: string
  /** "YYYY-MM-DD HH:mm", local time. */
  startTime: string
  endTime: string
  roomCode: string
  /** "1" the user takes the exam, "2" the user judges it. */
  isCertifiedType: string
}

export default {
  'POST /artExaminationController/ListExamination': endpoint(
    { ...paging, isFinish: optionalText(), userCode: optionalText() },
    data<{ ArtExaminationList: ExamListItem[] }>(),
  ),
  /** The user's role in an exam: 1 examinee, 2 judge. */
  'POST /artExaminationController/GetCertifiedType': endpoint({ examinationID: text() }, data<number>()),
}
