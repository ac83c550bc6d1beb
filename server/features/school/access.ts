import { and, eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { EXAM_DELETED } from '../exams/entries'
import { isAdminRole, isStaffRole, roleIn, schoolsOf, TEACHER_ROLE } from './members'
import { roomExaminees, roomTeachers, schoolTests, testRooms, type Duty } from './tables'

type Right = 'admin' | Duty

const refusals: Record<Right, string> = {
  admin: '只有学校管理员可以进行此操作',
  invigilator: '只有本考场的监考教师可以进行此操作',
  judge: '只有本考场的评委教师可以评分',
}

export function requireAdmin(schoolID: number, userCode: string) {
  if (!isAdminRole(roleIn(schoolID, userCode))) refuse(refusals.admin)
}

export const findTest = (id: number) => db.select().from(schoolTests).where(eq(schoolTests.id, id)).get()

export const findRoom = (id: number) => db.select().from(testRooms).where(eq(testRooms.id, id)).get()

/** Staff come by the links of their app, so whatever is missing was there. */
function refuseMissing(userCode: string, deleted: string, unknown: string) {
  const isStaff = schoolsOf(userCode).some((school) => isStaffRole(school.isSchoolAdmin))
  return refuse(isStaff ? deleted : unknown)
}

const NO_TEST = '考试不存在'
const NO_ROOM = '考场不存在或无权查看'
const NO_EXAMINEE = '考生不存在'
/** Alone or with its test. */
const ROOM_DELETED = '考场已被删除'

/** To anybody outside its school's staff, a test does not exist. */
export function testFor(testId: number, userCode: string, right?: 'admin') {
  const test = findTest(testId) ?? refuseMissing(userCode, EXAM_DELETED, NO_TEST)
  if (!isStaffRole(roleIn(test.schoolID, userCode))) refuse(NO_TEST)
  if (right) requireAdmin(test.schoolID, userCode)
  return test
}

/** A duty lapses when its holder is no longer a teacher of the school. */
export function rightsIn(roomId: number, schoolID: number, userCode: string): Right[] {
  const role = roleIn(schoolID, userCode)
  if (role !== TEACHER_ROLE) return isAdminRole(role) ? ['admin'] : []
  return db
    .select()
    .from(roomTeachers)
    .where(and(eq(roomTeachers.roomId, roomId), eq(roomTeachers.userCode, userCode)))
    .all()
    .map(({ duty }) => duty)
}

/** A room exists only for the school's administrators and its own teachers. */
export function roomFor(roomId: number, userCode: string, right?: Right) {
  const found = db
    .select({ room: testRooms, test: schoolTests })
    .from(testRooms)
    .innerJoin(schoolTests, eq(schoolTests.id, testRooms.testId))
    .where(eq(testRooms.id, roomId))
    .get()
  if (!found) return refuseMissing(userCode, ROOM_DELETED, NO_ROOM)
  const rights = rightsIn(roomId, found.test.schoolID, userCode)
  if (!rights.length) refuse(NO_ROOM)
  if (right && !rights.includes(right)) refuse(refusals[right])
  return { ...found, rights }
}

export type RoomAccess = ReturnType<typeof roomFor>

export const noSuchExaminee = () => refuse(NO_EXAMINEE)

/** Examinees go only with their room. */
export function examineeFor(id: number, userCode: string, right?: Right) {
  const examinee =
    db.select().from(roomExaminees).where(eq(roomExaminees.id, id)).get() ??
    refuseMissing(userCode, ROOM_DELETED, NO_EXAMINEE)
  return { ...roomFor(examinee.roomId, userCode, right), examinee }
}

/** Candidate numbers lie far from the rows' ids, so that one is never taken for the other. */
const FIRST_CANDIDATE_NUMBER = 26_000_000

export const candidateNumberOf = (examineeId: number) => FIRST_CANDIDATE_NUMBER + examineeId

export function candidateFor(candidateNumber: number, roomId: number, userCode: string, right?: Right) {
  const access = examineeFor(candidateNumber - FIRST_CANDIDATE_NUMBER, userCode, right)
  return access.room.id === roomId ? access : noSuchExaminee()
}
