import { eq } from 'drizzle-orm'
import contract, { type SchoolInfo } from '@contract/school'
import { db } from '../../kernel/database'
import { implement, ok } from '../../kernel/endpoint'
import { defineTestSetter } from '../../kernel/testControls'
import { schoolsOf } from './members'
import { schoolMembers, schools } from './tables'

defineTestSetter('schoolList', (userCode, list: SchoolInfo[]) => {
  db.delete(schoolMembers).where(eq(schoolMembers.userCode, userCode)).run()
  for (const { schoolID, schoolName: name, isSchoolAdmin: role } of list) {
    const id = Number(schoolID)
    db.insert(schools).values({ id, name }).onConflictDoUpdate({ target: schools.id, set: { name } }).run()
    db.insert(schoolMembers).values({ userCode, schoolID: id, role }).run()
  }
})

export default implement(contract, {
  'POST /user/getUserSchool': ({ user }) => ok(schoolsOf(user.userCode)),
})
