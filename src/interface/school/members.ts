/*
 * Lists a user's schools and a school's teachers, changes the staff and answers the deals put to
 * the user. A row from the teacher lists carries the `userCode` that changing a role or deleting
 * needs.
 */
import type { Attempt } from '@/utils/attempt'
import { $cheeseApi, listOf, recordOf } from '@/utils/request'
import type { SchoolTeacher } from '@contract/school'

export const getUserSchools = () => listOf($cheeseApi({ url: '/user/getUserSchool' }), 'schoolID')

/** Those who can invigilate and judge. */
export const getSchoolTeachers = (schoolID: number | string) =>
  listOf(
    $cheeseApi({ url: '/schoolInfoController/getSchoolTeacher', data: { schoolID: Number(schoolID) } }),
    'userCode',
    'teacherName',
  )

/** Teachers and administrators. */
export const getSchoolStaff = (schoolID: string) =>
  listOf(
    $cheeseApi({ url: '/schoolInfoController/getSchoolTeacher', data: { schoolID, isHaveAdmin: '1' } }),
    'userCode',
    'teacherName',
  )

/**
 * The form has no ID card or phone number, yet both fields are sent, as empty strings.
 */
export const addTeacher = (schoolID: string, teacherName: string, teacherSex: string, attempt: Attempt) =>
  $cheeseApi({
    url: '/schoolInfoController/SchoolAddTeacher',
    data: { teacherName, teacherSex, schoolID, idCardNub: '', phoneNumber: '' },
    attempt,
  })

/**
 * Takes a whole teacher row and sends both ids as numbers, whereas `setTeacherRole` sends them as
 * text.
 */
export const deleteTeacher = ({ schoolID, userCode }: SchoolTeacher) =>
  $cheeseApi({
    url: '/schoolInfoController/deleteSchoolTeacher',
    data: { schoolID: Number(schoolID), teacherUserCode: Number(userCode) },
  })

/** `type` "1" makes an administrator, "2" a teacher. */
export const setTeacherRole = (schoolID: string, teacherUserCode: string, type: string) =>
  $cheeseApi({ url: '/schoolInfoController/setSchoolAdminTeacher', data: { schoolID, teacherUserCode, type } })

/**
 * Unwraps the list; undefined when there is no record to take it from.
 */
export const getMySchoolDeals = async () =>
  (await recordOf($cheeseApi({ url: '/schoolInfoController/getMySchoolDeal' }), 'list'))?.list

/**
 * `recordID` names the deal. The status is text, so a number 1 won't compile.
 */
export const decideSchoolDeal = (recordID: number, status: '1' | '-1') =>
  $cheeseApi({ url: '/schoolInfoController/studentDealInfo', data: { recordID, status } })
