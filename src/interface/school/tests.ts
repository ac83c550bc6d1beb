/*
 * Manages a school's tests and their rooms: listing, creating, renaming, deleting and exporting
 * scores. A test comes first, since rooms and the examinee file are attached by its `testID`.
 * Requests that need the school mostly take it from the session through `storedSchoolId`, but the
 * wizard's requests and `createTestRoom` send the caller's data as given.
 */
import type { Attempt } from '@/utils/attempt'
import { $cheeseApi, listOf, recordOf } from '@/utils/request'
import { currentSchool } from '@/utils/session'
import { $requestUpload } from '@/utils/transfers'
import type { FieldsOf } from '@contract/api'

type Id = number | string

/**
 * Read at each call, so a change of school counts from the next request on. Empty when no school
 * is stored.
 */
const storedSchoolId = () => currentSchool()?.schoolID ?? ''

export async function getSchoolTestList(type: number, page: number, size: number, testID?: number) {
  const data = await recordOf(
    $cheeseApi({
      url: '/artSchoolNewController/GetSchoolTestList',
      data: { page, size, type, schoolID: storedSchoolId(), testID },
    }),
  )
  // No record is handed on as such; a record without a list counts as an empty page.
  return data && (data.list ?? [])
}

/**
 * Asks for one row of page 1, narrowed by `testID`, and takes the first. Undefined when nothing
 * matches.
 */
export const getSchoolTest = async (testID: number) => (await getSchoolTestList(0, 1, 1, testID))?.[0]

/**
 * `creatType` comes after the spread, so it is 1 whatever `test` holds. The type leaves out
 * `schoolID` because the session supplies it.
 */
export const createSchoolTest = (
  test: Omit<FieldsOf<'POST /artSchoolNewController/creatSchoolTest'>, 'schoolID'>,
  attempt: Attempt,
) =>
  $cheeseApi(
    {
      url: '/artSchoolNewController/creatSchoolTest',
      data: { schoolID: storedSchoolId(), ...test, creatType: 1 },
      attempt,
    },
    true,
  )

export const renameSchoolTest = (testID: Id, testName: string) =>
  $cheeseApi({ url: '/artSchoolNewController/editSchoolTest', data: { testID, testName } })

export const deleteSchoolTest = (testID: Id) =>
  $cheeseApi({ url: '/artTestController/delegetTest', data: { testID, schoolID: storedSchoolId() } })

export const exportTestScores = (testID: Id) =>
  $cheeseApi({ url: '/artSchoolNewController/ExportScoreList', data: { testID } })

export const getSchoolRoomList = (testID: number) =>
  listOf(
    $cheeseApi({ url: '/artSchoolNewController/GetSchoolRoomList', data: { testID } }),
    'ID',
    'invigilateTeacher',
    'checkTeacher',
  )

export const getTeacherRoomList = (teacherType: Id, type: number, page: number, size: number) =>
  listOf(
    $cheeseApi({ url: '/artSchoolNewController/teacherGetRoomList', data: { teacherType, page, size, type } }),
    'roomID',
    'invigilateTeacher',
    'checkTeacher',
  )

export const createTestRoom = (data: FieldsOf<'POST /artSchoolNewController/addArtTest'>, attempt: Attempt) =>
  $cheeseApi({ url: '/artSchoolNewController/addArtTest', data, attempt }, true)

/**
 * The id is sent as a number here, so with no stored school it becomes 0, not an empty string as
 * in `deleteSchoolTest`.
 */
export const deleteTestRoom = (testRoomID: Id) =>
  $cheeseApi({ url: '/artTestController/delegetRoomTest', data: { testRoomID, schoolID: Number(storedSchoolId()) } })

export const createWizardTest = (data: FieldsOf<'POST /artTestController/creatSchoolTest'>, attempt: Attempt) =>
  $cheeseApi({ url: '/artTestController/creatSchoolTest', data, attempt })

export const uploadExamineeFile = (testID: number, file: string | Blob) =>
  $requestUpload({ url: '/artTestController/uploadTestStudentFile', query: { testID }, filePath: file })

export const createWizardRoom = (data: FieldsOf<'POST /artTestController/addArtTest'>, attempt: Attempt) =>
  $cheeseApi({ url: '/artTestController/addArtTest', data, attempt })
