import { and, eq, gt, lte } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { hashToken } from '../../kernel/sessions'
import { grants } from './tables'

/** Values that expire, by a key that may be secret. A request that is refused gives back what it took. */
export function defineGrants(kind: string, lifetime: number) {
  const hashOf = (key: string) => hashToken(`${kind}/${key}`)
  const living = (key: string) => and(eq(grants.keyHash, hashOf(key)), gt(grants.expiresAt, now()))
  return {
    issue(key: string, value: string) {
      const grant = { value, expiresAt: now() + lifetime }
      db.delete(grants).where(lte(grants.expiresAt, now())).run()
      db.insert(grants)
        .values({ keyHash: hashOf(key), ...grant })
        .onConflictDoUpdate({ target: grants.keyHash, set: grant })
        .run()
    },
    read: (key: string) => db.select().from(grants).where(living(key)).get()?.value,
    take: (key: string) => db.delete(grants).where(living(key)).returning().get()?.value,
  }
}
