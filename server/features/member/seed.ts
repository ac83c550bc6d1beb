/*
 * Fills the member tables with demo rows: an exchange code, three invite codes, the links between
 * inviters and invitees, and two vouchers.
 */
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { otherStudents, STUDENT, TEACHER } from '../account/demoAccounts'
import { exchangeCodes, invitations, inviteCodes, vouchers } from './tables'

export default function seed() {
  // The first of the three students becomes the teacher's inviter; the other two become friends
  // invited by the demo student.
  const [inviter, ...friends] = otherStudents.slice(0, 3).map(({ userCode }) => userCode)
  const createdAt = now() - 30 * DAY
  db.insert(exchangeCodes).values({ code: 'TOLVAR2026' }).run()
  db.insert(inviteCodes)
    .values([
      { userCode: STUDENT, code: 'XT8K2M' },
      { userCode: TEACHER, code: 'LS6P9Q' },
      { userCode: inviter!, code: 'SN3W7H' },
    ])
    .run()
  db.insert(invitations)
    .values([
      { invitee: TEACHER, inviter: inviter!, createdAt },
      ...friends.map((invitee) => ({ invitee, inviter: STUDENT, createdAt })),
    ])
    .run()
  // One voucher is still valid for 45 days, the other ran out 90 days ago, so both cases can be
  // seen.
  db.insert(vouchers)
    .values([
      { userCode: STUDENT, title: '会员体验券', days: 7, source: '林老师赠送', expiresAt: now() + 45 * DAY },
      { userCode: STUDENT, title: '新人体验券', days: 3, source: '注册赠送', expiresAt: now() - 90 * DAY },
    ])
    .run()
}
