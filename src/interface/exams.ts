import { $cheeseApi, $post, dataOf } from '@/utils/request'
import { currentUser } from '@/utils/session'

export interface ExamListItem {
  id: number | string
  examinationName: string
  /** "YYYY-MM-DD HH:mm", local time. */
  startTime: string
  endTime: string
  roomCode: string
  /** "1" the user takes the exam, "2" the user judges it. */
  isCertifiedType: string
}

/** The user's exams that are not over yet. */
export async function getUnfinishedExams() {
  const data = await dataOf(
    $cheeseApi<{ ArtExaminationList?: ExamListItem[] }>({
      url: '/artExaminationController/ListExamination',
      data: { page: 1, size: 10, isFinish: 2, userCode: currentUser()?.userCode },
    }),
  )
  return data && (data.ArtExaminationList ?? [])
}

/** The user's role in an exam: 1 examinee, 2 judge. */
export const getCertifiedType = (examinationID: string | number) =>
  $post<number | string>(
    `/artExaminationController/GetCertifiedType?examinationID=${encodeURIComponent(examinationID)}`,
  )
