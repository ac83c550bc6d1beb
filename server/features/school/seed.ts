/*
 * Fills the school tables with demo rows: three schools, their members, the deals between accounts
 * and schools, and finally the tests. Schools go in first because members and deals both refer to
 * their ids.
 */
import { db } from '../../kernel/database'
import {
  otherStudents,
  otherTeachers,
  PRINCIPAL,
  SCHOOL_TEACHER,
  SECOND_SCHOOL_TEACHER,
  STUDENT,
  TEACHER,
} from '../account/demoAccounts'
import { ACADEMY, CONSERVATORY, seedTests } from './demoTests'
import { joinPublicSchool, PUBLIC_SCHOOL } from './members'
import { schoolDeals, schoolMembers, schools } from './tables'

/**
 * Expects tables without these rows: the school ids are fixed and the insert has no conflict
 * clause, so a second run would fail on the primary key.
 */
export default function seed() {
  db.insert(schools)
    .values([
      { id: PUBLIC_SCHOOL, name: 'Tolvar艺术' },
      { id: CONSERVATORY, name: '江城音乐附中' },
      { id: ACADEMY, name: '南岸艺术学校' },
    ])
    .run()
  // The key is the pair of account and school, so one account may appear under two schools, even
  // with different roles. Rows that omit sex get the empty default.
  db.insert(schoolMembers)
    .values([
      { userCode: STUDENT, schoolID: CONSERVATORY, role: '101' },
      { userCode: '100103', schoolID: CONSERVATORY, role: '101' },
      { userCode: TEACHER, schoolID: CONSERVATORY, role: '101' },
      { userCode: TEACHER, schoolID: ACADEMY, role: '5', sex: '女' },
      { userCode: PRINCIPAL, schoolID: CONSERVATORY, role: '1', sex: '男' },
      { userCode: SCHOOL_TEACHER, schoolID: CONSERVATORY, role: '2', sex: '男' },
      { userCode: SECOND_SCHOOL_TEACHER, schoolID: CONSERVATORY, role: '2', sex: '女' },
      { userCode: SECOND_SCHOOL_TEACHER, schoolID: ACADEMY, role: '2', sex: '女' },
    ])
    .run()
  for (const { userCode } of [...otherStudents, ...otherTeachers]) joinPublicSchool(userCode)

  const fromAcademy = {
    schoolID: ACADEMY,
    contactsName: '林老师',
    contactsPhone: '13800001001',
    contactsPosition: '教务处',
  }
  const fromConservatory = {
    schoolID: CONSERVATORY,
    contactsName: '周校长',
    contactsPhone: '13800000001',
    contactsPosition: '校长办公室',
  }
  // The deals with status "1" match memberships inserted above, while those with "0" or "-2"
  // concern a school that the account hasn't joined. Two deals of one account with one school are
  // possible because a deal has its own id.
  db.insert(schoolDeals)
    .values([
      { ...fromConservatory, userCode: STUDENT, role: '101', status: '1' },
      { ...fromAcademy, userCode: STUDENT, role: '101', status: '0' },
      { ...fromConservatory, userCode: SCHOOL_TEACHER, role: '2', status: '1' },
      { ...fromAcademy, userCode: SCHOOL_TEACHER, role: '2', status: '0' },
      { ...fromAcademy, userCode: PRINCIPAL, role: '5', status: '-2' },
      { ...fromAcademy, userCode: PRINCIPAL, role: '5', status: '0' },
    ])
    .run()
  seedTests()
}
