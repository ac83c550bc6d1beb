import { $cheeseApi, $submitForm, sendRequest, dataOf, recordOf } from '@/utils/request'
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

/** The exam with its examinees. */
export const getExam = (id: string | number) =>
  recordOf($submitForm('/artExaminationController/queryExaminationID', { id }), 'examinationName', 'studentList')

/** The user's recording attempts left; 0 or less is none. */
export const getFileNumber = (examinationID: string | number) =>
  dataOf($submitForm('/artExaminationController/getFileNumber', { examinationID }))

export const updateFileNumber = (examinationID: string | number, number: number) =>
  dataOf($submitForm('/artExaminationController/updateFileNumber', { examinationID, number }))

/** Hands in the video that was merged for the entry. */
export const updateFileState = (id: number) => dataOf($submitForm('/artExaminationController/updateFileState', { id }))
