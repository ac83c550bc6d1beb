import { eq } from 'drizzle-orm'
import type { SchoolInfo } from '@contract/school'
import { db } from '../../kernel/database'
import { schoolMembers, schools } from './tables'

/** Everybody who registers belongs to it, since nobody can sign in without a school. */
export const PUBLIC_SCHOOL = 0

export const schoolsOf = (userCode: string): SchoolInfo[] =>
  db
    .select({ id: schools.id, name: schools.name, role: schoolMembers.role })
    .from(schoolMembers)
    .innerJoin(schools, eq(schools.id, schoolMembers.schoolID))
    .where(eq(schoolMembers.userCode, userCode))
    .all()
    .map(({ id, name, role }) => ({ schoolID: String(id), schoolName: name, isSchoolAdmin: role }))

export const joinPublicSchool = (userCode: string) =>
  db.insert(schoolMembers).values({ userCode, schoolID: PUBLIC_SCHOOL, role: '101' }).run()
