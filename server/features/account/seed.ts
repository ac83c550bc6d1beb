/*
 * Fills the tables with the demo accounts and one confirmed certificate for the teacher.
 */
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { accounts } from '../../kernel/tables'
import { demoAccounts, otherStudents, otherTeachers, seedPassword, TEACHER } from './demoAccounts'
import { hashPasswordSync } from './passwords'
import { certificates } from './tables'

export default function seed() {
  const passwordHash = hashPasswordSync(seedPassword)
  // The hash is computed once and shared. An account without a phone number gets its empty number
  // as the hash, so it starts without a password.
  const rows = [...demoAccounts, ...otherStudents, ...otherTeachers].map((account) => ({
    ...account,
    passwordHash: account.phoneNumber && passwordHash,
    createdAt: now() - 120 * DAY,
  }))
  db.insert(accounts).values(rows).run()
  db.insert(certificates)
    .values({
      userCode: TEACHER,
      name: '林静',
      idCardNub: '420102198805120021',
      portrait: '/identityCard/portrait',
      national: '/identityCard/national',
      realNameCheck: '1',
    })
    .run()
}
