import type { FieldsOf } from '@contract/api'
import type { TestRoomExaminee } from '@contract/school/tests'

/** A row as imported, with the sheet's own column names, or as converted for an earlier attempt. */
export interface ExamineeRow {
  testStudentName: string
  testStudentSex: string
  [column: string]: unknown
}

type NewRoom = FieldsOf<'POST /artSchoolNewController/addArtTest'>

export const toRoomExaminee = (row: ExamineeRow): TestRoomExaminee & ExamineeRow => ({
  testStudentName: String(row.testStudentName),
  testStudentSex: String(row.testStudentSex ?? ''),
  Track1: String(row.Track1 ?? row['曲目1'] ?? ''),
  sheet_Track1: String(row.sheet_Track1 ?? row['曲目1调号'] ?? ''),
  Track2: String(row.Track2 ?? row['曲目2'] ?? ''),
  sheet_Track2: String(row.sheet_Track2 ?? row['曲目2调号'] ?? ''),
})

const requiredFields = [
  ['testRoom', '考场教室'],
  ['subjectID', '专业类型'],
  ['invigilateIDs', '监考教师'],
  ['gradeIDs', '评委教师'],
  ['testStartTime', '时间'],
  ['testEndTime', '时间'],
] as const

/** The message for the first field that is empty. */
export function missingFieldOf(room: NewRoom) {
  const missing = requiredFields.find(([field]) => !room[field])
  return missing && `${missing[1]}不能为空`
}
