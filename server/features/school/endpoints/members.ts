/*
 * Serves the endpoints by which users see their schools, administrators manage colleagues, and
 * users answer the membership deals offered to them. Changes to a colleague's role or membership
 * pass through changeStaff, which checks the administrator and the colleague, applies the change,
 * checks the remaining staff and lets followRoles adjust the account. Adding a teacher instead
 * creates a new account together with its membership.
 */
import { randomInt } from 'node:crypto'
import { and, desc, eq, getTableColumns, sql } from 'drizzle-orm'
import contract from '@contract/school'
import { accountOf, registerAccount, updateAccount } from '../../../kernel/accounts'
import { db, transaction } from '../../../kernel/database'
import { implement, ok, refuse } from '../../../kernel/endpoint'
import { accounts } from '../../../kernel/tables'
import { hashPassword } from '../../account/passwords'
import { requireAdmin } from '../access'
import {
  ADMIN_ROLE,
  isAdminRole,
  isStaffRole,
  joinPublicSchool,
  membership,
  PRINCIPAL_ROLE,
  roleIn,
  schoolsOf,
  TEACHER_ROLE,
} from '../members'
import { schoolDeals, schoolMembers, schools } from '../tables'

/**
 * randomInt excludes its upper bound, so the index stays inside the alphabet, and it draws from
 * the cryptographic generator, as a password needs.
 */
const randomCharacters = (alphabet: string, length: number) =>
  Array.from({ length }, () => alphabet[randomInt(alphabet.length)]).join('')

/** Without the characters that are mistaken for each other when read out. */
const firstPassword = () => randomCharacters('abcdefghjkmnpqrstuvwxyz', 6) + randomCharacters('23456789', 4)

/**
 * Members with role '101' and cancelled accounts are left out, so a cancelled administrator does
 * not count in the check that changeStaff makes.
 */
const staffOf = (schoolID: number) =>
  db
    .select({
      userCode: accounts.userCode,
      teacherName: accounts.nickname,
      teacherSex: schoolMembers.sex,
      isSchoolAdmin: schoolMembers.role,
      schoolID: schoolMembers.schoolID,
    })
    .from(schoolMembers)
    .innerJoin(accounts, eq(accounts.userCode, schoolMembers.userCode))
    .where(
      and(eq(schoolMembers.schoolID, schoolID), eq(accounts.cancelled, false), sql`${schoolMembers.role} != '101'`),
    )
    .orderBy(accounts.userCode)
    .all()

/** Runs an administrator's change of a colleague, after which the school must still have an administrator. */
function changeStaff(
  { schoolID, teacherUserCode }: { schoolID: number; teacherUserCode: string },
  admin: string,
  change: () => void,
) {
  requireAdmin(schoolID, admin)
  const role = roleIn(schoolID, teacherUserCode)
  if (!isStaffRole(role)) refuse('该老师不在本校')
  if (role === PRINCIPAL_ROLE) refuse('不能删除或更改学校的主管理员')
  change()
  // staffOf reads the rows again after the change. If the sole administrator is being demoted or
  // removed, the list now holds none and the call is refused.
  if (!staffOf(schoolID).some((member) => isAdminRole(member.isSchoolAdmin))) refuse('学校至少需要一名管理员')
  followRoles(teacherUserCode)
  return ok()
}

/** The menus of an account that a school opened go by its identity, which therefore follows its roles. */
function followRoles(userCode: string) {
  // The roles are read after the change. Someone left without a school joins the public one, but
  // this list stays empty, so the identity below falls back to '101'.
  const roles = schoolsOf(userCode).map((school) => school.isSchoolAdmin)
  if (!roles.length) joinPublicSchool(userCode)
  // Accounts with another identity than teacher or administrator keep it.
  if (![TEACHER_ROLE, ADMIN_ROLE].includes(accountOf(userCode)!.identity)) return
  // Administrator comes first in the search: a teacher of one school who administers another gets
  // ADMIN_ROLE.
  updateAccount(userCode, { identity: [ADMIN_ROLE, TEACHER_ROLE].find((role) => roles.includes(role)) ?? '101' })
}

export default implement(contract, {
  'POST /user/getUserSchool': ({ user }) => ok(schoolsOf(user.userCode)),

  'POST /schoolInfoController/getSchoolTeacher': ({ fields: { schoolID, isHaveAdmin }, user }) => {
    if (!isStaffRole(roleIn(schoolID, user.userCode))) refuse('只有本校教职工可以查看')
    return ok(staffOf(schoolID).filter((member) => isHaveAdmin === '1' || member.isSchoolAdmin === TEACHER_ROLE))
  },
  'POST /schoolInfoController/SchoolAddTeacher': async ({ fields: { schoolID, teacherName, teacherSex }, user }) => {
    requireAdmin(schoolID, user.userCode)
    const password = firstPassword()
    // Hashing is awaited before the transaction starts, because the transaction's callback is
    // synchronous. The account, its details and its membership are then written together or not at
    // all.
    const passwordHash = await hashPassword(password)
    return transaction(() => {
      const { userCode } = registerAccount('')
      updateAccount(userCode, { nickname: teacherName, identity: TEACHER_ROLE, passwordHash })
      db.insert(schoolMembers).values({ userCode, schoolID, role: TEACHER_ROLE, sex: teacherSex }).run()
      // The readable password exists just in this answer, since the account stores the hash.
      return ok<{ userCode: string; password: string }>({ userCode, password })
    })
  },
  'POST /schoolInfoController/deleteSchoolTeacher': ({ fields: { schoolID, teacherUserCode }, user }) => {
    // changeStaff checks this too, but the early success below would otherwise also answer users
    // who are no administrators.
    requireAdmin(schoolID, user.userCode)
    // Removing someone who is already gone succeeds, so a repeated request does no harm.
    if (!roleIn(schoolID, teacherUserCode)) return ok()
    return changeStaff({ schoolID, teacherUserCode }, user.userCode, () =>
      db.delete(schoolMembers).where(membership(teacherUserCode, schoolID)).run(),
    )
  },
  'POST /schoolInfoController/setSchoolAdminTeacher': ({ fields, user }) =>
    changeStaff(fields, user.userCode, () =>
      db
        .update(schoolMembers)
        .set({ role: fields.type === '1' ? ADMIN_ROLE : TEACHER_ROLE })
        .where(membership(fields.teacherUserCode, fields.schoolID))
        .run(),
    ),

  'POST /schoolInfoController/getMySchoolDeal': ({ user }) => {
    const { id: ID, contactsName, contactsPhone, contactsPosition, schoolID, status } = getTableColumns(schoolDeals)
    const list = db
      .select({ ID, contactsName, contactsPhone, contactsPosition, schoolID, status, schoolName: schools.name })
      .from(schoolDeals)
      .innerJoin(schools, eq(schools.id, schoolID))
      .where(eq(schoolDeals.userCode, user.userCode))
      .orderBy(desc(ID))
      .all()
    return ok({ list })
  },
  'POST /schoolInfoController/studentDealInfo': ({ fields: { recordID, status }, user: { userCode } }) => {
    // Matching the owner as well makes another user's deal look the same as one that does not
    // exist.
    const isOwn = and(eq(schoolDeals.id, recordID), eq(schoolDeals.userCode, userCode))
    const deal = db.select().from(schoolDeals).where(isOwn).get()
    // Repeating the same answer succeeds without touching the membership again.
    if (deal?.status === status) return ok()
    // A missing deal gives undefined here and is refused along with one already answered
    // otherwise. Past this line the deal exists and has status '0'.
    if (deal?.status !== '0') refuse('该申请不存在或已处理')
    db.update(schoolDeals).set({ status }).where(isOwn).run()
    const { schoolID, role } = deal
    // Accepting adds the membership with the role named in the deal. A row that conflicts with an
    // existing one is dropped, so the present role stays.
    if (status === '1') db.insert(schoolMembers).values({ userCode, schoolID, role }).onConflictDoNothing().run()
    return ok()
  },
})
