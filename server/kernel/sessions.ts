import { createHash, randomBytes } from 'node:crypto'
import { EventEmitter } from 'node:events'
import { and, eq, lt, ne, sql } from 'drizzle-orm'
import { accountOf } from './accounts'
import { DAY, HOUR, now } from './clock'
import { afterCommit, db, writeIfPossible } from './database'
import { sessions } from './tables'

const LIFETIME = 90 * DAY

export const sessionEvents = new EventEmitter<{ ended: [tokenHash: string] }>()

/** Only hashes are stored, so that a copy of the database signs nobody in. */
export const hashToken = (token = '') => createHash('sha256').update(token).digest('hex')

const byHash = db
  .select()
  .from(sessions)
  .where(eq(sessions.tokenHash, sql.placeholder('tokenHash')))
  .prepare()

export function beginSession(userCode: string) {
  const token = randomBytes(32).toString('hex')
  db.delete(sessions)
    .where(and(eq(sessions.userCode, userCode), lt(sessions.usedAt, now() - LIFETIME)))
    .run()
  db.insert(sessions)
    .values({ tokenHash: hashToken(token), userCode, usedAt: now() })
    .run()
  return token
}

/** Ends a user's sessions and their sockets, except the one of `keptToken`. */
export function endSessions(userCode: string, keptToken?: string) {
  const others = and(eq(sessions.userCode, userCode), ne(sessions.tokenHash, hashToken(keptToken)))
  for (const { tokenHash } of db.delete(sessions).where(others).returning().all())
    afterCommit(() => sessionEvents.emit('ended', tokenHash))
}

/** The account of a living session. Its last use is noted once an hour, so that reading stays reading. */
export function accountOfSession(tokenHash: string) {
  const session = byHash.get({ tokenHash })
  if (!session || now() - session.usedAt > LIFETIME) return undefined
  if (now() - session.usedAt > HOUR) {
    writeIfPossible(() => db.update(sessions).set({ usedAt: now() }).where(eq(sessions.tokenHash, tokenHash)).run())
  }
  const account = accountOf(session.userCode)
  return account?.cancelled ? undefined : account
}
