/*
 * Fills the wallet with demo data: a bank card for the teacher, the share of every purchase
 * already in the database, and a history of bonuses and withdrawals. The teacher's confirmed
 * identity, the courses and the purchases must be there first, as the entries are derived from
 * them.
 */
import { eq } from 'drizzle-orm'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { TEACHER } from '../account/demoAccounts'
import { coursePurchases, courses } from '../courses/tables'
import { confirmedIdentityOf } from './bankAccounts'
import { saleEntry } from './ledger'
import { bankAccounts, walletEntries } from './tables'

type Entry = typeof walletEntries.$inferInsert

/** The last two withdrawals are those of the demo teacher's system messages. */
const history: [Entry['kind'], cents: number, daysAgo: number, status?: Entry['status']][] = [
  ['creatorBonus', 32_000, 151],
  ['creatorBonus', 48_650, 121],
  ['withdrawal', -50_000, 110],
  ['creatorBonus', 41_200, 91],
  ['creatorBonus', 66_880, 61],
  ['withdrawal', -80_000, 55],
  ['creatorBonus', 72_400, 31],
  ['withdrawal', -30_000, 17, 'failed'],
  ['refund', 30_000, 16],
  ['withdrawal', -60_000, 15],
  ['creatorBonus', 58_600, 1],
]

export default function seed() {
  const { name, idCardNub } = confirmedIdentityOf(TEACHER)!
  const card = {
    accountName: name,
    idCardNumber: idCardNub,
    bankName: '江城银行',
    bankBranch: '琴台支行',
    bankCardNumber: '6200000000001233445',
    bankReservedPhone: '13800001001',
    aliPayAccount: '',
    weChatAccount: '',
  }
  // In a new database this card gets id 1, which the wallet's tests rely on.
  db.insert(bankAccounts).values({ owner: TEACHER, type: '银行卡', details: card }).run()

  const sales = db
    .select({ teacher: courses.author, purchase: coursePurchases })
    .from(coursePurchases)
    .innerJoin(courses, eq(courses.id, coursePurchases.courseId))
    .all()
    .map(({ teacher, purchase }) => saleEntry(teacher, purchase))
  // An entry without a status takes the column's default, 'done'. The failed withdrawal of 300
  // yuan still counts in the balance, so the refund a day later is what evens it out.
  const others = history.map(([kind, cents, daysAgo, status]) => ({
    owner: TEACHER,
    kind,
    cents,
    status,
    payee: kind === 'withdrawal' ? card : null,
    createdAt: now() - daysAgo * DAY,
  }))
  db.insert(walletEntries)
    .values([...sales, ...others])
    .run()
}
