import * as v from 'valibot'
import { body, data, endpoint, publicFile, type Envelope } from '../endpoint'
import { filledText, integer, list, oneOf, optional, optionalText, paging, text } from '../fields'
import type { IncompleteRow } from './examineeSheets'
import { MAX_EXAMINEES } from './limits'

/** "0" not started, "1" in progress, "2" ended. */
export type TestTimeStatus = '0' | '1' | '2'

/** What is deleted along with a test or a room. */
export interface RoomContents {
  examinees: number
  videos: number
  /** The examinees with a score. */
  scored: number
}

export interface SchoolTest {
  ID: number
  schoolID: number
  testName: string
  testTypeName: string
  professionOneID: number
  professionOneName: string
  /** Both are empty for a test of the wizard that has no room yet. */
  startTime: string
  endTime: string
  creatTime: string
  testTimeStatus: TestTimeStatus
  contents: RoomContents
}

export interface SchoolTestRoom {
  ID: number
  subjectID: number
  professionOneName: string
  subjectName: string
  testTypeName: string
  testTimeStatus: TestTimeStatus
  testRoomName: string
  invigilateTeacher: { teacherName: string }[]
  checkTeacher: { teacherName: string }[]
  testStartTime: string
  testEndTime: string
  contents: RoomContents
}

export type TeacherRoom = Omit<SchoolTestRoom, 'ID'> & { roomID: number }

/** An examinee of a room that is being created. `sheet_` fields hold key signatures. */
export interface TestRoomExaminee {
  testStudentName: string
  testStudentSex: string
  Track1: string
  sheet_Track1: string
  Track2: string
  sheet_Track2: string
}

export interface UploadedExaminee {
  studentID: number
  testStudentName: string
  testStudentSex: string
}

const time = v.pipe(text(), v.regex(/^\d{4}-\d\d-\d\d \d\d:\d\d(:\d\d)?$/, '时间格式不正确'))
const filter = v.nullish(integer(0, 3), 0)
const track = optionalText(100, '曲目名称过长')
const key = optionalText(30, '曲目调号过长')
const testName = v.pipe(text(1000), v.trim(), v.nonEmpty('请输入标题名称'), v.maxLength(50, '标题超出限制'))

const examinee = {
  testStudentName: v.pipe(text(40, '考生姓名过长'), v.trim(), v.nonEmpty('请填写考生姓名')),
  testStudentSex: v.pipe(text(10, '考生性别过长'), v.trim()),
  sheet_Track1: key,
  sheet_Track2: key,
}

const newTest = {
  schoolID: integer(),
  professionOneID: integer(),
  testType: integer(),
  creatType: optional(integer()),
  isAnonymity: oneOf('0', '1'),
}

const newRoom = {
  testID: integer(),
  testRoom: filledText(20, '考场教室不能为空'),
  subjectID: integer(),
  /** User codes, joined by commas. */
  invigilateIDs: filledText(2000, '监考教师不能为空'),
  gradeIDs: filledText(2000, '评委教师不能为空'),
  testStartTime: time,
  testEndTime: time,
  studentInfo: list(v.object({ ...examinee, Track1: track, Track2: track }), MAX_EXAMINEES),
}

export default {
  /**
   * `type` 0 is all tests, 1 those not started, 2 those in progress, 3 the ended ones. Without a school of the user's
   * it lists those of all the schools that the user manages, or else teaches at.
   */
  'POST /artSchoolNewController/GetSchoolTestList': endpoint(
    { ...paging, type: filter, schoolID: optional(integer()), testID: optional(integer()) },
    data<{ list: SchoolTest[] }>(),
  ),
  'POST /artSchoolNewController/creatSchoolTest': endpoint(
    { ...newTest, startTime: time, endTime: time },
    data<{ testID: number }>(),
    { once: true },
  ),
  'POST /artSchoolNewController/editSchoolTest': endpoint({ testID: integer(), testName }, data()),
  'POST /artTestController/delegetTest': endpoint({ testID: integer(), schoolID: optional(integer()) }, data()),

  'POST /artSchoolNewController/GetSchoolRoomList': endpoint({ testID: integer() }, data<SchoolTestRoom[]>()),
  /** `teacherType` 1 is the rooms that the user invigilates, 2 those that the user judges, none both. */
  'POST /artSchoolNewController/teacherGetRoomList': endpoint(
    { teacherType: optional(integer(1, 2)), ...paging, type: filter },
    data<TeacherRoom[]>(),
  ),
  /** Code 202 refuses duplicate names and lists them. */
  'POST /artSchoolNewController/addArtTest': endpoint(newRoom, data<string[]>(), { once: true, maxBytes: 1024 ** 2 }),
  'POST /artTestController/delegetRoomTest': endpoint({ testRoomID: integer(), schoolID: optional(integer()) }, data()),
  'POST /artSchoolNewController/addArtTestStudent': endpoint(
    {
      testRoomID: integer(),
      schoolID: optional(integer()),
      studentInfo: list(v.object({ ...examinee, track1: track, track2: track }), MAX_EXAMINEES),
    },
    data<string[]>(),
    { once: true, maxBytes: 1024 ** 2 },
  ),

  /** The wizard's requests: its test takes its times from its rooms. */
  'POST /artTestController/creatSchoolTest': endpoint(
    { ...newTest, subjectIDs: optionalText(200), testRoom: optionalText(), testName },
    data<{ testID: number }>(),
    { once: true },
  ),
  'POST /artTestController/uploadTestStudentFile': endpoint(
    { testID: integer() },
    body<Envelope<UploadedExaminee[]> & { incomplete: IncompleteRow[] }>(),
    { upload: true, maxBytes: 1024 ** 2 },
  ),
  'POST /artTestController/addArtTest': endpoint({ ...newRoom, subjectName: optionalText() }, data<string[]>(), {
    once: true,
    maxBytes: 1024 ** 2,
  }),

  'GET /baseFile/testStudent.xlsx': publicFile({}),
}
