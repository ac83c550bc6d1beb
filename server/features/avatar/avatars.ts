import { eq } from 'drizzle-orm'
import { iconOf } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { keepFile, type ReceivedFile } from '../../kernel/uploads'
import { avatars } from './tables'

export const storedAvatarOf = (userCode: string) =>
  db.select().from(avatars).where(eq(avatars.userCode, userCode)).get()

export function saveAvatar(userCode: string, picture: ReceivedFile) {
  const values = { address: keepFile(picture, userCode), changedAt: now() }
  db.insert(avatars)
    .values({ userCode, ...values })
    .onConflictDoUpdate({ target: avatars.userCode, set: values })
    .run()
}

/** An address that changes with the picture: an open page never asks twice for the same one. */
export function currentIconOf(userCode: string) {
  const stored = storedAvatarOf(userCode)
  return stored ? `${iconOf(userCode)}?time=${stored.changedAt}` : iconOf(userCode)
}
