import { eq, sql } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import type { ReceivedFile } from '../../kernel/endpoint'
import { deleteUpload, keepFile } from '../../kernel/uploads'
import { avatars } from './tables'

const byUserCode = db
  .select()
  .from(avatars)
  .where(eq(avatars.userCode, sql.placeholder('userCode')))
  .prepare()

/** Empty for a user who is shown by a drawn picture. */
export const uploadedAvatarOf = (userCode: string) => byUserCode.get({ userCode })?.address ?? ''

function setAvatar(userCode: string, address: string) {
  const values = { address, changedAt: now() }
  db.insert(avatars)
    .values({ userCode, ...values })
    .onConflictDoUpdate({ target: avatars.userCode, set: values })
    .run()
}

export function saveAvatar(userCode: string, picture: ReceivedFile) {
  deleteUpload(uploadedAvatarOf(userCode))
  setAvatar(userCode, keepFile(picture, userCode))
}

export function removeAvatar(userCode: string) {
  deleteUpload(uploadedAvatarOf(userCode))
  setAvatar(userCode, '')
}

/** A drawn picture changes with the nickname. */
export function renewDrawnAvatar(userCode: string) {
  if (!uploadedAvatarOf(userCode)) setAvatar(userCode, '')
}

/** An address that changes with the picture: an open page never asks twice for the same one. */
export function iconOf(userCode: string) {
  const changedAt = byUserCode.get({ userCode })?.changedAt
  return `/userFile/${userCode}/icon/icon.png${changedAt ? `?time=${changedAt}` : ''}`
}
