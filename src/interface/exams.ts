import type { Attempt } from '@/utils/attempt'
import { $cheeseApi, $post, $submitForm, sendRequest, dataOf, listOf, recordOf } from '@/utils/request'
import { currentUser } from '@/utils/session'
import { now } from '@/utils/timeUtils'
import type { FieldsOf } from '@contract/api'
import type { ExamEntry, ExamListItem, InviteCandidate } from '@contract/exams'

const UNFINISHED_AT_ONCE = 100

/** All of the user's exams that are not over yet, since the lists order them by day. */
export async function getUnfinishedExams() {
  const exams: ExamListItem[] = []
  for (let page = 1; exams.length === (page - 1) * UNFINISHED_AT_ONCE; page++) {
    const data = await dataOf(
      $cheeseApi({
        url: '/artExaminationController/ListExamination',
        data: { page, size: UNFINISHED_AT_ONCE, isFinish: 2, userCode: currentUser()?.userCode },
      }),
    )
    if (!data) return data
    exams.push(...(data.ArtExaminationList ?? []))
  }
  return exams
}

/** The user's role in an exam: 1 examinee, 2 judge. */
export const getCertifiedType = (examinationID: string | number) =>
  sendRequest({ url: '/artExaminationController/GetCertifiedType', query: { examinationID } })

export const remindExaminees = (id: number, attempt: Attempt) =>
  $submitForm('/artExaminationController/allPostUserMsg', { id }, attempt)

/** The exam with its examinees. */
export const getExam = (id: string | number) =>
  recordOf($submitForm('/artExaminationController/queryExaminationID', { id }), 'examinationName', 'studentList')

/** The user's recording attempts left; 0 or less is none. */
export const getFileNumber = (examinationID: string | number) =>
  dataOf($submitForm('/artExaminationController/getFileNumber', { examinationID }))

/** Refused outside the exam's time. */
export const startRecording = (examinationID: string | number) =>
  $submitForm('/artExaminationController/startRecording', { examinationID })

export const updateFileNumber = (examinationID: string | number, number: number) =>
  dataOf($submitForm('/artExaminationController/updateFileNumber', { examinationID, number }))

/**
 * Whether the entry's video is handed in already; refused with `HAND_IN_CLOSED` if none can be any more, or if it is
 * another one than the recording.
 */
export const hasHandedIn = (id: number, recordingID?: string) =>
  $submitForm('/artExaminationController/hasHandedIn', { id, recordingID })

/** Hands in the recording, if it is the one that was merged last for the entry. */
export const updateFileState = (id: number, recordingID: string) =>
  dataOf($submitForm('/artExaminationController/updateFileState', { id, recordingID }))

export type Role = keyof typeof roleFields

const roleFields = {
  examinee: { examinationCertifiedType: '101', examinationCertifiedTypeName: '考生', isCertifiedType: '1' },
  judge: { examinationCertifiedType: '1001', examinationCertifiedTypeName: '评委', isCertifiedType: '2' },
} as const

function sender() {
  const { userCode = '', nickname = '', icon = '' } = currentUser() ?? {}
  return { userCode, nickName: nickname, userIcon: icon }
}

export const createExam = (exam: FieldsOf<'POST /artExaminationController/AddExamination'>, attempt: Attempt) =>
  $post('/artExaminationController/AddExamination', { ...sender(), ...exam }, attempt)

/** Adding somebody who already has the role changes nothing. */
export const addExamPerson = (examId: string | number, examinationUserCode: string, role: Role) =>
  $post('/artExaminationController/AddArtExaminationUser', {
    ...sender(),
    ...roleFields[role],
    creatTime: now(),
    updateTime: now(),
    examinationID: String(examId),
    examinationUserCode,
  })

/** Its data is the exam's id. */
export const joinExamRoom = (roomCode: string, roomPassword: string, role: Role) =>
  $post('/artExaminationController/AddArtExaminationUser', {
    ...roleFields[role],
    userCode: sender().userCode,
    examinationID: '-1',
    examinationUserCode: sender().userCode,
    roomCode,
    roomPassword: roomPassword || undefined,
  })

export const getRoomName = (roomCode: string) =>
  dataOf($submitForm('/artExaminationController/getRoomName', { roomCode }))

export const getRoomUser = (roomCode: string) => $submitForm('/artExaminationController/getRoomUser', { roomCode })

export async function getFinishedExams(page: number, size: number) {
  const fields = { page, size, isFinish: 1, userCode: sender().userCode }
  const data = await recordOf($post('/artExaminationController/ListExamination', fields))
  return data && (data.ArtExaminationList ?? [])
}

export const deleteExamRecord = (examinationID: number) =>
  $submitForm('/artExaminationController/deleteArtMyExamination', { examinationID })

export const getExamDetail = (id: string, studentId: string) =>
  recordOf(
    $submitForm('/artExaminationController/queryExaminationIDOne', { id, studentId }),
    'artExaminationUser',
    'artExaminationUserMarkLists',
    'artExaminationUserTeacherLists',
  )

/** The categories of the standard scoring mode. */
export async function getMarkCategories(bigCategoryID: number) {
  const all = await listOf($submitForm('/artExaminationController/getMarkAllName', { bigCategoryID }), 'markName')
  return all && (all.find(({ markName }) => markName === '标准得分')?.children ?? [])
}

const scoringFields = (examinationID: number, examinee: ExamEntry) => ({
  examinationID,
  markUserCode: sender().userCode,
  markUserName: sender().nickName,
  markStudentUserCode: examinee.examinationUserCode,
  markStudentUserCodeName: examinee.examinationNickName,
  videoID: examinee.videoID,
})

export const saveMark = (examId: number, examinee: ExamEntry, studentMarkType: number, studentMarkScore: number) =>
  $post('/artExaminationController/AddArtExaminationMark', {
    ...scoringFields(examId, examinee),
    studentMarkType,
    studentMarkScore,
  })

export const saveEvaluation = (examId: number, examinee: ExamEntry, evaluate: string) =>
  $post('/artExaminationController/AddArtExaminationEvaluate', { ...scoringFields(examId, examinee), evaluate })

/** Lets those who get a link see the examinee's video and marks. */
export const shareResult = (id: number, studentId: string) =>
  dataOf($submitForm('/artExaminationController/shareResult', { id, studentId }))

/** The first 50 people who follow each other with the user. */
export async function getInviteCandidates(role: Role) {
  const { userCode } = sender()
  const fields = { followerUserCode: userCode, order: 0, isSchoolAdmin: role === 'judge' ? 2 : 0, page: 1, size: 50 }
  const data = await recordOf($post('/user/getMutualFollowersOne', fields), 'mutualFollowersnList')
  return data?.mutualFollowersnList.map((pair): InviteCandidate => ({
    auserCode: pair.followerUserCode === userCode ? pair.followeeUserCode : pair.followerUserCode,
    nickName: pair.nickName,
    icon: pair.userIcon,
    isSchoolAdminValue: Number(pair.isSchoolAdmin),
  }))
}

/** One person by phone number or user code. This request numbers the roles the other way round. */
export const searchInviteCandidate = (otherUserCode: string, role: Role) =>
  $post('/userSocialInfoController/getOtherUserSocialInfoOne', {
    otherUserCode,
    certifiedType: role === 'judge' ? '1' : '2',
  })
