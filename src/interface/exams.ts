import { $cheeseApi, $submitForm, sendRequest, dataOf } from '@/utils/request'
import { currentUser } from '@/utils/session'

/** The user's exams that are not over yet. */
export async function getUnfinishedExams() {
  const data = await dataOf(
    $cheeseApi({
      url: '/artExaminationController/ListExamination',
      data: { page: 1, size: 10, isFinish: 2, userCode: currentUser()?.userCode },
    }),
  )
  return data && (data.ArtExaminationList ?? [])
}

/** The user's role in an exam: 1 examinee, 2 judge. */
export const getCertifiedType = (examinationID: string | number) =>
  sendRequest({ url: '/artExaminationController/GetCertifiedType', query: { examinationID } })

export const remindExaminees = (id: number) => $submitForm('/artExaminationController/allPostUserMsg', { id })
