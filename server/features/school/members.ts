import { and, eq } from 'drizzle-orm'
import type { SchoolInfo } from '@contract/school'
import { db } from '../../kernel/database'
import { schoolMembers, schools } from './tables'

/** Everybody who registers belongs to it, since nobody can sign in without a school. */
export const PUBLIC_SCHOOL = 0

/** The administrator who came with the school; nobody else can change or remove this role. */
export const PRINCIPAL_ROLE = '1'
export const ADMIN_ROLE = '5'
export const TEACHER_ROLE = '2'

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

export const membership = (userCode: string, schoolID: number) =>
  and(eq(schoolMembers.userCode, userCode), eq(schoolMembers.schoolID, schoolID))

/** Empty for somebody who doesn't belong to the school. */
export const roleIn = (schoolID: number, userCode: string) =>
  db.select().from(schoolMembers).where(membership(userCode, schoolID)).get()?.role ?? ''

export const isAdminRole = (role: string) => role === PRINCIPAL_ROLE || role === ADMIN_ROLE

export const isStaffRole = (role: string) => role === TEACHER_ROLE || isAdminRole(role)
