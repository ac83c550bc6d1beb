/*
 * Reads and writes the accounts table with synchronous queries. The lookup by user code is
 * prepared once, when the module loads, and also serves nameOf, which gives an empty name for an
 * unknown code.
 */
import { and, eq, sql, type SQL } from 'drizzle-orm'
import { now } from './clock'
import { countRows, db } from './database'
import { accounts } from './tables'

export type Account = typeof accounts.$inferSelect

export const TEACHER_IDENTITIES = ['1001', '2']

const FIRST_USER_CODE = 200_000

const byUserCode = db
  .select()
  .from(accounts)
  .where(eq(accounts.userCode, sql.placeholder('userCode')))
  .prepare()

/** Also a cancelled account: its comments and exam results keep their author. */
export const accountOf = (userCode: string) => byUserCode.get({ userCode })

/** Never a cancelled account. */
export const findAccount = (condition: SQL | undefined) =>
  db
    .select()
    .from(accounts)
    .where(and(condition, eq(accounts.cancelled, false)))
    .get()

/**
 * An empty number ends here, or it would match an account that has none stored.
 */
export const ownerOfPhone = (phone: string) => (phone ? findAccount(eq(accounts.phoneNumber, phone)) : undefined)

export const updateAccount = (userCode: string, changes: Partial<Account>) =>
  db.update(accounts).set(changes).where(eq(accounts.userCode, userCode)).returning().get()

export const countAccounts = () => countRows(accounts)

export function registerAccount(phoneNumber: string) {
  // Cancelled accounts are counted too: with 42 rows the next code is 200042. Codes stay unique
  // only as long as no row is deleted.
  const userCode = String(FIRST_USER_CODE + countAccounts())
  const nickname = `用户${userCode}`
  return db.insert(accounts).values({ userCode, phoneNumber, nickname, createdAt: now() }).returning().get()
}

export const nameOf = (userCode: string) => accountOf(userCode)?.nickname ?? ''
