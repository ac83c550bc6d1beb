/*
 * Serves the endpoints that list, create, rename and delete tests and rooms, and that bring in
 * examinees. Lists are narrowed to the schools and duties of the user, while changes demand an
 * administrator through testFor, roomFor or requireAdmin. Examinees come in two steps: an uploaded
 * spreadsheet is read and sent back as rows, and a later call adds rows to a room. Deletions clear
 * the videos before the database row goes.
 */
import { and, desc, eq, inArray } from 'drizzle-orm'
import contract, { type UploadedExaminee } from '@contract/school/tests'
import { now } from '../../../kernel/clock'
import { db } from '../../../kernel/database'
import { implement, offsetOf, ok, refuse } from '../../../kernel/endpoint'
import { findRoom, findTest, requireAdmin, rightsIn, roomFor, testFor } from '../access'
import { addExaminees } from '../examinees'
import { isAdminRole, isStaffRole, schoolsOf, TEACHER_ROLE } from '../members'
import { createRoom } from '../newRoom'
import { professionOf, roomRecordOf, testRecordOf, typeNameOf } from '../records'
import { matchesFilter, parseSpan, statusOf } from '../schedule'
import { readExaminees, spreadsheet } from '../spreadsheets'
import { roomTeachers, schoolTests, testRooms, type TestRow } from '../tables'
import { deleteVideos } from '../videos'

/**
 * schoolsOf gives the school's id as text, and the queries below compare numbers.
 */
const schoolIdsOf = (userCode: string, hasRole: (role: string) => boolean) =>
  schoolsOf(userCode)
    .filter((school) => hasRole(school.isSchoolAdmin))
    .map((school) => Number(school.schoolID))

const taughtSchools = (userCode: string) => schoolIdsOf(userCode, (role) => role === TEACHER_ROLE)

const sampleSheet = spreadsheet('考生名单', [
  ['姓名', '性别', '曲目1', '曲目1调号', '曲目2', '曲目2调号'],
  ['示例甲', '女', '茉莉花', '降E调', '思乡', 'G调'],
  ['示例乙', '男', '长江之歌', '降B调', '我爱你中国', 'F调'],
])

/**
 * The fields that both ways of creating a test share; what differs between them comes as details.
 */
interface NewTest {
  schoolID: number
  professionOneID: number
  testType: number
  isAnonymity: string
}

function createTest(fields: NewTest, userCode: string, details: Partial<TestRow>) {
  const { schoolID, professionOneID: professionId, testType: typeId } = fields
  requireAdmin(schoolID, userCode)
  const profession = professionOf(professionId) ?? refuse('考试专业类别不正确')
  // The default name joins the profession and the type. The || also refuses an empty type name,
  // which would otherwise leave half a name.
  const name = profession.oneLevelName + (typeNameOf(typeId) || refuse('考试类型不正确'))
  // The details come last so that they win: one caller passes the time span, the other a name that
  // replaces the default.
  const test = {
    schoolID,
    professionId,
    typeId,
    name,
    isAnonymous: fields.isAnonymity === '1',
    createdAt: now(),
    ...details,
  }
  return ok<{ testID: number }>({ testID: db.insert(schoolTests).values(test).returning().get().id })
}

export default implement(contract, {
  'POST /artSchoolNewController/GetSchoolTestList': ({ fields: { page, size, type, schoolID, testID }, user }) => {
    const managed = schoolIdsOf(user.userCode, isAdminRole)
    // Someone who administers a school sees the tests of the administered schools by default, and
    // others those of the schools where they teach.
    const all = managed.length ? managed : taughtSchools(user.userCode)
    const chosen = schoolIdsOf(user.userCode, isStaffRole).filter((id) => id === schoolID)
    // A school named in the request counts if the user is on its staff; otherwise the default
    // applies without an error. An administrator of school 1 who teaches in school 2 gets the
    // tests of 1 by default and those of 2 on asking for 2.
    const schoolIds = chosen.length ? chosen : all
    // Conditions that are undefined drop out of and(). The id settles the order of tests created
    // at the same moment, which keeps the pages from overlapping.
    const tests = db
      .select()
      .from(schoolTests)
      .where(
        and(
          inArray(schoolTests.schoolID, schoolIds),
          matchesFilter(schoolTests, type),
          testID === undefined ? undefined : eq(schoolTests.id, testID),
        ),
      )
      .orderBy(desc(schoolTests.createdAt), desc(schoolTests.id))
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    return ok({ list: tests.map(testRecordOf) })
  },
  'POST /artSchoolNewController/creatSchoolTest': ({ fields, user }) =>
    createTest(fields, user.userCode, parseSpan(fields.startTime, fields.endTime)),
  'POST /artTestController/creatSchoolTest': ({ fields, user }) =>
    createTest(fields, user.userCode, { name: fields.testName }),
  'POST /artSchoolNewController/editSchoolTest': ({ fields, user }) => {
    const { id } = testFor(fields.testID, user.userCode, 'admin')
    db.update(schoolTests).set({ name: fields.testName }).where(eq(schoolTests.id, id)).run()
    return ok()
  },
  'POST /artTestController/delegetTest': ({ fields, user }) => {
    // A test that is already gone counts as deleted, so a repeated request succeeds. The check
    // comes first because testFor would refuse.
    if (!findTest(fields.testID)) return ok()
    const test = testFor(fields.testID, user.userCode, 'admin')
    if (statusOf(test) === '1') refuse('考试进行中，不能删除')
    // The condition finds the videos through the rooms of the test, so this must run while those
    // rows still exist.
    deleteVideos(eq(testRooms.testId, test.id))
    db.delete(schoolTests).where(eq(schoolTests.id, test.id)).run()
    return ok()
  },

  'POST /artSchoolNewController/GetSchoolRoomList': ({ fields, user }) => {
    const test = testFor(fields.testID, user.userCode)
    const rooms = db.select().from(testRooms).where(eq(testRooms.testId, test.id)).orderBy(testRooms.id).all()
    // An administrator has a right in all rooms, but a teacher just where a duty is held; rooms
    // without a right are left out.
    return ok(
      rooms
        .filter(({ id }) => rightsIn(id, test.schoolID, user.userCode).length)
        .map((room) => roomRecordOf(room, test)),
    )
  },
  'POST /artSchoolNewController/teacherGetRoomList': ({ fields: { teacherType, page, size, type }, user }) => {
    // Without a teacherType, or with 0, both duties count; 1 selects invigilators and other values
    // judges.
    const hasDuty = teacherType ? eq(roomTeachers.duty, teacherType === 1 ? 'invigilator' : 'judge') : undefined
    // This is not run on its own but becomes a subquery. A join would list a room twice for a
    // teacher who holds both duties there.
    const assigned = db
      .select({ id: roomTeachers.roomId })
      .from(roomTeachers)
      .where(and(eq(roomTeachers.userCode, user.userCode), hasDuty))
    // Limiting the schools to those where the user teaches now keeps to the rule of rightsIn, by
    // which duties lapse with the role.
    const rows = db
      .select({ room: testRooms, test: schoolTests })
      .from(testRooms)
      .innerJoin(schoolTests, eq(schoolTests.id, testRooms.testId))
      .where(
        and(
          inArray(testRooms.id, assigned),
          inArray(schoolTests.schoolID, taughtSchools(user.userCode)),
          matchesFilter(testRooms, type),
        ),
      )
      .orderBy(desc(schoolTests.createdAt), testRooms.id)
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    return ok(
      rows.map(({ room, test }) => roomRecordOf(room, test)).map(({ ID, ...room }) => ({ ...room, roomID: ID })),
    )
  },
  'POST /artSchoolNewController/addArtTest': createRoom,
  'POST /artTestController/addArtTest': createRoom,
  'POST /artTestController/delegetRoomTest': ({ fields, user }) => {
    if (!findRoom(fields.testRoomID)) return ok()
    // Past the existence check, roomFor still refuses users who do not administer the school.
    const { room } = roomFor(fields.testRoomID, user.userCode, 'admin')
    if (statusOf(room) === '1') refuse('考试进行中，不能删除')
    deleteVideos(eq(testRooms.id, room.id))
    db.delete(testRooms).where(eq(testRooms.id, room.id)).run()
    return ok()
  },
  'POST /artSchoolNewController/addArtTestStudent': ({ fields, user }) => {
    // This request spells the tracks in lower case, while addExaminees reads Track1 and Track2 as
    // the spreadsheet rows have them.
    const { room } = roomFor(fields.testRoomID, user.userCode, 'admin')
    addExaminees(
      room,
      fields.studentInfo.map((row) => ({ ...row, Track1: row.track1, Track2: row.track2 })),
    )
    return ok([])
  },

  'POST /artTestController/uploadTestStudentFile': async ({ fields, files: [upload], user }) => {
    testFor(fields.testID, user.userCode, 'admin')
    const { examinees, incomplete } = await readExaminees(user.userCode, upload?.path ?? refuse('请选择表格文件'))
    // studentID is just the place in the uploaded list, from 1, as the rows are not stored as
    // examinees here. incomplete travels beside the usual fields of the answer.
    return { ...ok<UploadedExaminee[]>(examinees.map((row, index) => ({ studentID: index + 1, ...row }))), incomplete }
  },
  'GET /baseFile/testStudent.xlsx': async () => sampleSheet(),
})
