/*
 * Joins the endpoints for members, tests and rooms into one list, and registers two setters with
 * which tests put a user's schools or a room's columns into a wanted state.
 */
import { eq } from 'drizzle-orm'
import type { SchoolInfo } from '@contract/school'
import { db } from '../../kernel/database'
import { defineTestSetter } from '../../kernel/testControls'
import members from './endpoints/members'
import rooms from './endpoints/rooms'
import tests from './endpoints/tests'
import { schoolMembers, schools, testRooms, type RoomRow } from './tables'

defineTestSetter('schoolList', (userCode, list: SchoolInfo[]) => {
  db.delete(schoolMembers).where(eq(schoolMembers.userCode, userCode)).run()
  for (const { schoolID, schoolName: name, isSchoolAdmin: role } of list) {
    const id = Number(schoolID)
    // A known school keeps its row and takes the new name, which its other members then see too.
    db.insert(schools).values({ id, name }).onConflictDoUpdate({ target: schools.id, set: { name } }).run()
    db.insert(schoolMembers).values({ userCode, schoolID: id, role }).run()
  }
})

defineTestSetter('schoolRoom', (_userCode, room: Partial<RoomRow> & { id: number }) => {
  db.update(testRooms).set(room).where(eq(testRooms.id, room.id)).run()
})

export default [...members, ...tests, ...rooms]
