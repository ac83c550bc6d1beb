import { data, endpoint } from './endpoint'
import { integer, optionalText, paging, text } from './fields'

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
  /** A judge reminds the examinees who have not recorded yet. */
  'POST /artExaminationController/allPostUserMsg': endpoint({ id: integer() }, data()),
  'POST /artExaminationController/ListExamination': endpoint(
    { ...paging, isFinish: optionalText(), userCode: optionalText() },
    data<{ ArtExaminationList: ExamListItem[] }>(),
  ),
  /** The user's role in an exam: 1 examinee, 2 judge. */
  'POST /artExaminationController/GetCertifiedType': endpoint({ examinationID: text() }, data<number>()),
}
