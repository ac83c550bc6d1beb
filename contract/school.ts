import { data, endpoint } from './endpoint'

export interface SchoolInfo {
  schoolID: string
  schoolName: string
  /** "1" or "5" school administrator, "2" teacher, "101" student. */
  isSchoolAdmin: string
}

export default {
  'POST /user/getUserSchool': endpoint({}, data<SchoolInfo[]>()),
}
