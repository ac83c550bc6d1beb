/*
 * Maps each request about schools, their teachers and their requests to join to an endpoint, which
 * pairs the fields it accepts with the type of its reply. A key is the HTTP method and the path,
 * separated by a blank. The interfaces describe replies for the compiler only and check nothing at
 * run time.
 */
import * as v from 'valibot'
import { data, endpoint } from './endpoint'
import { integer, oneOf, optional, optionalText, text } from './fields'
import { MAX_TEACHER_NAME } from './school/limits'

export interface SchoolInfo {
  schoolID: string
  schoolName: string
  /** "1" or "5" school administrator, "2" teacher, "101" student. */
  isSchoolAdmin: string
}

export interface SchoolTeacher {
  userCode: string
  teacherName: string
  teacherSex: string
  isSchoolAdmin: string
  /**
   * A number here and in SchoolDeal, but a string in SchoolInfo: convert one before comparing them
   * with `===`.
   */
  schoolID: number
}

/** "0" pending, "1" approved, "-1" refused, "-2" withdrawn, "-3" void. */
export type DealStatus = '0' | '1' | '-1' | '-2' | '-3'

/** A school's request that the user join it. */
export interface SchoolDeal {
  ID: number
  contactsName: string
  contactsPhone: string
  contactsPosition: string
  schoolID: number
  schoolName: string
  /**
   * A reply through studentDealInfo can only be "1" or "-1"; the other statuses are read here but
   * can't be sent there.
   */
  status: DealStatus
}

/**
 * Shared by the deletion and the change of role, so a field added here is asked of both.
 */
const member = { schoolID: integer(), teacherUserCode: text() }

/**
 * A new teacher's name is trimmed before the check for emptiness, so blanks alone are refused.
 */
export default {
  'POST /user/getUserSchool': endpoint({}, data<SchoolInfo[]>()),

  'POST /schoolInfoController/getSchoolTeacher': endpoint(
    { schoolID: integer(), isHaveAdmin: optional(oneOf('0', '1')) },
    data<SchoolTeacher[]>(),
  ),
  /** Opens an account for the teacher. Its first password is told only here. */
  'POST /schoolInfoController/SchoolAddTeacher': endpoint(
    {
      teacherName: v.pipe(
        text(MAX_TEACHER_NAME, `老师名字不能超过${MAX_TEACHER_NAME}个字`),
        v.trim(),
        v.nonEmpty('请输入老师名字'),
      ),
      teacherSex: oneOf('男', '女'),
      schoolID: integer(),
      idCardNub: optionalText(),
      phoneNumber: optionalText(),
    },
    data<{ userCode: string; password: string }>(),
    { once: true },
  ),
  'POST /schoolInfoController/deleteSchoolTeacher': endpoint(member, data()),
  /** `type` "1" makes an administrator, "2" a teacher. */
  'POST /schoolInfoController/setSchoolAdminTeacher': endpoint({ ...member, type: oneOf('1', '2') }, data()),

  'POST /schoolInfoController/getMySchoolDeal': endpoint({}, data<{ list: SchoolDeal[] }>()),
  'POST /schoolInfoController/studentDealInfo': endpoint({ recordID: integer(), status: oneOf('1', '-1') }, data()),
}
