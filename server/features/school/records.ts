/*
 * Turns rows of tests and rooms into the records that lists show. Names come from the
 * dictionaries, the status from the clock at the moment of the call, and the numbers of examinees,
 * videos and scores from one query whose condition picks either a test or a single room.
 */
import { and, eq, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { RoomContents, SchoolTest, SchoolTestRoom } from '@contract/school/tests'
import { localTime } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { accounts } from '../../kernel/tables'
import { professions, testTypes } from '../profile/dictionaries'
import { statusOf, toMinute } from './schedule'
import {
  examineeScores,
  examineeVideos,
  roomExaminees,
  roomTeachers,
  testRooms,
  type Duty,
  type RoomRow,
  type TestRow,
} from './tables'

export const professionOf = (id: number) => professions.find(({ oneLevelId }) => oneLevelId === id)

export const typeNameOf = (typeId: number) => testTypes.find(({ id }) => id === typeId)?.titleName ?? ''

/** Empty unless the subject belongs to the test's profession. */
export const subjectNameOf = ({ professionId }: TestRow, subjectId: number) =>
  professionOf(professionId)?.twoLevelProfessions.find(({ twoLevelId }) => twoLevelId === subjectId)?.twoLevelName ?? ''

const kindOf = (test: TestRow) => ({
  professionOneName: professionOf(test.professionId)?.oneLevelName ?? '',
  testTypeName: typeNameOf(test.typeId),
})

/**
 * Joining two videos and three scores to one examinee gives six rows; distinct still counts one
 * examinee, two videos and one scored examinee. The nulls of a left join aren't counted.
 */
const countOf = (column: SQLiteColumn) => sql<number>`count(distinct ${column})`

/**
 * An aggregate without grouping returns one row even if nothing matches, so a test without rooms
 * gets zeros and the result of get() is present.
 */
const contentsOf = (rooms: SQL): RoomContents =>
  db
    .select({
      examinees: countOf(roomExaminees.id),
      videos: countOf(examineeVideos.address),
      scored: countOf(examineeScores.examineeId),
    })
    .from(testRooms)
    .innerJoin(roomExaminees, eq(roomExaminees.roomId, testRooms.id))
    .leftJoin(examineeVideos, eq(examineeVideos.examineeId, roomExaminees.id))
    .leftJoin(examineeScores, eq(examineeScores.examineeId, roomExaminees.id))
    .where(rooms)
    .get()!

export const testRecordOf = (test: TestRow): SchoolTest => ({
  ...kindOf(test),
  ID: test.id,
  schoolID: test.schoolID,
  testName: test.name,
  professionOneID: test.professionId,
  startTime: toMinute(test.startsAt),
  endTime: toMinute(test.endsAt),
  creatTime: localTime(test.createdAt),
  testTimeStatus: statusOf(test),
  contents: contentsOf(eq(testRooms.testId, test.id)),
})

/**
 * Ordered by rowid, so the teachers appear in the order in which they were assigned.
 */
const teachersOf = (roomId: number, duty: Duty) =>
  db
    .select({ teacherName: accounts.nickname })
    .from(roomTeachers)
    .innerJoin(accounts, eq(accounts.userCode, roomTeachers.userCode))
    .where(and(eq(roomTeachers.roomId, roomId), eq(roomTeachers.duty, duty)))
    .orderBy(sql`${roomTeachers}.rowid`)
    .all()

/**
 * The status and times are the room's own; the profession and type come from the test, which must
 * be the one the room belongs to.
 */
export const roomRecordOf = (room: RoomRow, test: TestRow): SchoolTestRoom => ({
  ...kindOf(test),
  ID: room.id,
  subjectID: room.subjectId,
  subjectName: subjectNameOf(test, room.subjectId),
  testTimeStatus: statusOf(room),
  testRoomName: room.name,
  invigilateTeacher: teachersOf(room.id, 'invigilator'),
  checkTeacher: teachersOf(room.id, 'judge'),
  testStartTime: localTime(room.startsAt),
  testEndTime: localTime(room.endsAt),
  contents: contentsOf(eq(testRooms.id, room.id)),
})
