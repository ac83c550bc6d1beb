import * as v from 'valibot'
import { data, endpoint, publicFile } from '../endpoint'
import { decimal, filledText, integer, oneOf, optional, optionalText, text } from '../fields'
import { judgedVideo } from '../judgedVideo'
import { MAX_VIDEO_BYTES } from '../uploads'
import { MAX_APPRAISAL } from './limits'
import type { TestTimeStatus } from './tests'

export interface TestRoomInfo {
  ID: number
  testID: number
  subjectID: number
  subjectName: string
  testRoomName: string
  testTimeStatus: TestTimeStatus
  /** The longest recording in seconds, for the album upload and the invigilator's recorders. */
  palyTimeLong: number
  /** The same, for the single-examinee recorders. */
  playTimeLong: number
  /** The prompt sound of each take. */
  playMp3: string[]
}

export interface TrackInfo {
  /** 0 both tracks are performed, 1 one of them is picked, 2 a track number is typed. */
  show_track: number
  /** Name and key, joined by a slash. */
  Track1: string
  Track2: string
  /** The picked track, 1 or 2; 0 is none. */
  choose: number
  /** The typed number, or the picked track's name and key. */
  choose_Track: string
  beforeSlash1: string
  afterSlash1: string
  beforeSlash2: string
  afterSlash2: string
}

export interface TestRoomStudent extends TrackInfo {
  /** Names the examinee in uploads, absences and video deletions. */
  ID: number
  /** Names the examinee in track and scoring requests. */
  studentID: number
  /** The number in the room, from 1: given once, and shown by lists, recorders, file names and score sheets. */
  num: number
  testID: number
  testStudentName: string
  testStudentSex: string
  /** 1 or 0 for each take. */
  isRecorded: number[]
  isAbsence: number
  /** One address for each take; empty where there is no video. */
  videoUrl: string[]
  /** Changes when one of the videos is replaced or another one arrives. */
  videoID: string
  /** The judges' average; empty until one has scored. */
  scores: number | ''
}

interface StudentScoreDetail extends Pick<
  TestRoomStudent,
  'testStudentName' | 'testStudentSex' | 'scores' | 'videoID'
> {
  /** The videos that exist. */
  videoUrl: string[]
  teacherList: { teacherName: string; scores: number; appraise: string }[]
}

const room = { testRoomID: integer() }
const inRoom = { ...room, testID: optional(integer()) }
/** Here `testStudentID` is the row's `studentID`. */
const scored = { ...room, testStudentID: integer() }

/** The codes of a refused video that can't succeed later either: the take has another video, or scores. */
export const videoRefusals = { hasVideo: 202, isScored: 203 }

/**
 * In a room of two takes, an upload without a length is the second take; every other upload is the first. Only an
 * upload with `isReplacement` "1" takes another video's place, or one that names the recording there as a former one.
 */
const videoUpload = endpoint(
  {
    testStudentID: integer(),
    videoTimeLong: optional(decimal(0, 86_400)),
    isReplacement: optional(oneOf('0', '1')),
    /** Names the recording for good: when its answer was lost, it can be sent again even days later. */
    recordingID: optionalText(),
    /** Earlier recordings of the sender, whose answers may have been lost; separated by blanks. */
    formerRecordingIDs: optionalText(1000),
  },
  data(),
  { upload: true, maxBytes: MAX_VIDEO_BYTES },
)

export default {
  'POST /artTestController/GetTestRoomInfo': endpoint({ ...room, subjectID: optionalText() }, data<TestRoomInfo>()),
  /** `isCheck` 1 asks as a judge, who sees no names in an anonymous test. */
  'POST /artTestController/GetSchoolTestRoomStudentList': endpoint(
    { ...room, isCheck: optional(integer()) },
    data<TestRoomStudent[]>(),
  ),
  'POST /artTestController/absenceAction': endpoint({ testStudentID: integer(), absenceType: integer(0, 1) }, data()),
  'POST /artTestController/chooseTrackSet': endpoint({ ...inRoom, id: integer(), choose_Track: integer(1, 2) }, data()),
  'POST /artTestController/choose_SingingTrack': endpoint(
    {
      ...inRoom,
      testStudentName: filledText(40),
      choose_Track: v.pipe(text(), v.regex(/^\d{1,10}$/, '请输入有效的数字')),
    },
    data(),
  ),
  'POST /artTestController/TrackGet': endpoint({ ...inRoom, id: integer() }, data<TrackInfo[]>()),

  'POST /artTestController/UploadTestStudentVideoApp': videoUpload,
  'POST /artTestController/UploadTestStudentVideo1': videoUpload,
  /** The seconds that the first take left for the second: 0 is the room's full length, less than 0 is none. */
  'POST /artTestController/getResidueTime': endpoint(
    { testStudentID: integer(), subjectID: optionalText() },
    data<{ residueTime: number }>(),
  ),
  'POST /artTestController/deleteTestStudentVideo': endpoint({ testStudentID: integer() }, data()),

  /** Code 202: the user judges this room and has not scored the examinee yet. */
  'POST /artTestController/teacherGetStudentScores': endpoint(scored, data()),
  'POST /artTestController/getStudentScores': endpoint(scored, data<StudentScoreDetail>()),
  'POST /artTestController/scoresSet': endpoint(
    {
      ...scored,
      ...judgedVideo,
      scores: decimal(0, 100),
      appraise: optionalText(MAX_APPRAISAL, `评语不能超过${MAX_APPRAISAL}字`),
    },
    data(),
    { once: true },
  ),

  'POST /artSchoolNewController/ExportScoreList': endpoint({ testID: integer() }, data<{ url: string }>()),
  'POST /artTestController/ExportScoreList': endpoint(room, data<{ url: string }>()),
  /** The address of an export: nobody can guess it, and it expires. */
  'GET /scoreSheets/:ticket/:name': publicFile({ ticket: text(), name: text(200) }),
}
