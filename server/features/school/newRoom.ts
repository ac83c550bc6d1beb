/*
 * Creates a room in a test: it checks the request against the test, inserts the room, then
 * attaches teachers and examinees to the inserted row by its id. Teachers are checked only after
 * that insert, and school.test.ts expects a refusal there to leave no room behind, so the writes
 * of one call must succeed or vanish together.
 */
import { eq } from 'drizzle-orm'
import type contract from '@contract/school/tests'
import { countRows, db } from '../../kernel/database'
import { ok, refuse, type Call } from '../../kernel/endpoint'
import { testFor } from './access'
import { addExaminees } from './examinees'
import { roleIn, TEACHER_ROLE } from './members'
import { subjectNameOf } from './records'
import { parseSpan, statusOf, toMinute } from './schedule'
import { roomTeachers, schoolTests, testRooms, type Duty, type TestRow } from './tables'

const MAX_ROOMS = 200

function assign(roomId: number, { schoolID }: TestRow, duty: Duty, userCodes: string) {
  // Repeated and empty codes are dropped: 'a,,b,a' assigns a and b, in that order.
  for (const userCode of new Set(userCodes.split(',').filter(Boolean))) {
    if (roleIn(schoolID, userCode) !== TEACHER_ROLE) refuse('监考和评委必须是本校教师')
    db.insert(roomTeachers).values({ roomId, userCode, duty }).run()
  }
}

/**
 * A test without times takes the span of this room. Otherwise the room must lie within the test's
 * times, where equal bounds are allowed.
 */
function keepWithin({ id, startsAt, endsAt }: TestRow, span: { startsAt: number; endsAt: number }) {
  if (!startsAt || !endsAt) db.update(schoolTests).set(span).where(eq(schoolTests.id, id)).run()
  else if (span.startsAt < startsAt || span.endsAt > endsAt)
    refuse(`考场时间须在考试时间内（${toMinute(startsAt)} 至 ${toMinute(endsAt)}）`)
}

export function createRoom({ fields, user }: Call<(typeof contract)['POST /artSchoolNewController/addArtTest']>) {
  const test = testFor(fields.testID, user.userCode, 'admin')
  if (statusOf(test) === '2') refuse('考试已结束,不能创建考场')
  if (countRows(testRooms, eq(testRooms.testId, test.id)) >= MAX_ROOMS) refuse(`一场考试最多${MAX_ROOMS}个考场`)
  if (!subjectNameOf(test, fields.subjectID)) refuse('专业类型不正确')
  const span = parseSpan(fields.testStartTime, fields.testEndTime)
  keepWithin(test, span)
  const room = { testId: test.id, name: fields.testRoom, subjectId: fields.subjectID, ...span }
  const created = db.insert(testRooms).values(room).returning().get()
  assign(created.id, test, 'invigilator', fields.invigilateIDs)
  assign(created.id, test, 'judge', fields.gradeIDs)
  addExaminees(created, fields.studentInfo)
  return ok<string[]>([], '创建成功')
}
