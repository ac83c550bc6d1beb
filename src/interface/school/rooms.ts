import type { Attempt } from '@/utils/attempt'
import { $cheeseApi, listOf, recordOf } from '@/utils/request'
import { currentSchool } from '@/utils/session'
import { $requestUpload, type TransferOptions } from '@/utils/transfers'
import type { FieldsOf } from '@contract/api'
import { UNREPORTED_SECONDS } from '@contract/school/limits'
import type { TestRoomStudent } from '@contract/school/rooms'
import { expectUploaded } from '../recording'

type Id = number | string

export const getTestRoomInfo = (testRoomID: Id, subjectID?: Id) =>
  recordOf($cheeseApi({ url: '/artTestController/GetTestRoomInfo', data: { testRoomID, subjectID } }), 'ID')

/** The score list asks with `isCheck` 1. */
export const getRoomStudents = (testRoomID: Id, isCheck?: 1) =>
  listOf(
    $cheeseApi({ url: '/artTestController/GetSchoolTestRoomStudentList', data: { testRoomID, isCheck } }),
    'ID',
    'testStudentName',
    'isRecorded',
  )

export const addRoomStudent = (
  testRoomID: Id,
  student: FieldsOf<'POST /artSchoolNewController/addArtTestStudent'>['studentInfo'][number],
  attempt: Attempt,
) =>
  $cheeseApi({
    url: '/artSchoolNewController/addArtTestStudent',
    data: { testRoomID: String(testRoomID), schoolID: currentSchool()?.schoolID, studentInfo: [student] },
    attempt,
  })

export const saveAbsence = (testStudentID: number, absenceType: number) =>
  $cheeseApi({ url: '/artTestController/absenceAction', data: { testStudentID, absenceType } })

export const savePickedTrack = ({ studentID: id, testID }: TestRoomStudent, testRoomID: Id, track: 1 | 2) =>
  $cheeseApi({ url: '/artTestController/chooseTrackSet', data: { id, testID, testRoomID, choose_Track: track } })

export const saveTrackNumber = ({ testStudentName, testID }: TestRoomStudent, testRoomID: Id, digits: string) =>
  $cheeseApi({
    url: '/artTestController/choose_SingingTrack',
    data: { choose_Track: digits, testStudentName, testID, testRoomID },
  })

export const getTracks = (id: Id, testID: Id, testRoomID: Id) =>
  listOf($cheeseApi({ url: '/artTestController/TrackGet', data: { id, testID, testRoomID } }))

interface SentVideo {
  /** The examinee's. */
  ID: number
  /** Takes the place of the video that the server has. */
  isReplacement: boolean
  /** The same whenever this recording is sent. */
  recordingID: string
  /** Those whose place it takes if the server has one of them. */
  formerRecordingIDs?: string[]
}

const uploadQuery = (
  { ID, isReplacement, recordingID, formerRecordingIDs }: SentVideo,
  videoTimeLong = UNREPORTED_SECONDS,
) => ({
  testStudentID: ID,
  videoTimeLong,
  isReplacement: Number(isReplacement),
  recordingID,
  formerRecordingIDs: formerRecordingIDs?.join(' '),
})

/** The upload of the invigilator's recorders. Rejects unless the server has the video. */
export const uploadRecordedVideo = (sent: SentVideo, video: Blob, transfer: TransferOptions, videoTimeLong?: number) =>
  expectUploaded(
    $requestUpload({
      ...transfer,
      url: '/artTestController/UploadTestStudentVideoApp',
      query: uploadQuery(sent, videoTimeLong),
      filePath: video,
    }),
  )

/** The upload from the album and of the browser recorders. Of two takes, the one with `videoTimeLong` 0 is the second. */
export const uploadStudentVideo = (sent: SentVideo, video: Blob, transfer: TransferOptions, videoTimeLong?: number) =>
  expectUploaded(
    $requestUpload({
      ...transfer,
      url: '/artTestController/UploadTestStudentVideo1',
      query: uploadQuery(sent, videoTimeLong),
      filePath: video,
      filename: 'test.mp4',
    }),
  )

/** Seconds; 0 is the room's full length, less than 0 is none. */
export const getResidueTime = async (testStudentID: number, subjectID: Id) =>
  (
    await recordOf(
      $cheeseApi({ url: '/artTestController/getResidueTime', data: { testStudentID, subjectID: String(subjectID) } }),
      'residueTime',
    )
  )?.residueTime

export const deleteStudentVideo = (testStudentID: number) =>
  $cheeseApi({ url: '/artTestController/deleteTestStudentVideo', query: { testStudentID } }, true)

/** An examinee as the scoring requests know it: `testStudentID` is the row's `studentID`. */
interface Scored {
  testStudentID: Id
  testRoomID: Id
}

/** Code 202: the user may still score; 200: has scored, or is no judge of the room. */
export const checkScored = (data: Scored) => $cheeseApi({ url: '/artTestController/teacherGetStudentScores', data })

export const getStudentScores = (data: Scored) =>
  recordOf(
    $cheeseApi({ url: '/artTestController/getStudentScores', data }),
    'testStudentName',
    'videoUrl',
    'teacherList',
  )

export const saveScore = (
  examinee: Scored,
  videoID: string | undefined,
  scores: string,
  appraise: string,
  attempt: Attempt,
) => $cheeseApi({ url: '/artTestController/scoresSet', data: { ...examinee, videoID, scores, appraise }, attempt })

export const exportRoomScores = (testRoomID: Id) =>
  $cheeseApi({ url: '/artTestController/ExportScoreList', data: { testRoomID } })
