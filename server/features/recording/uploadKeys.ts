import { randomUUID } from 'node:crypto'
import { eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { uploadKeys } from './tables'

export type UploadKey = typeof uploadKeys.$inferSelect

export const uploadKeyOf = (key: string) => db.select().from(uploadKeys).where(eq(uploadKeys.key, key)).get()

/** The name under which `owner`, and nobody else, can send one file in chunks. */
export function issueUploadKey(owner: string, kind: UploadKey['kind']) {
  const key = `/pending/${randomUUID()}.${kind === 'video' ? 'mp4' : 'jpg'}`
  db.insert(uploadKeys).values({ key, owner, kind }).run()
  return key
}

/** The result of the latest merge. */
export const mergedFileOf = (key: string) => uploadKeyOf(key)?.merged ?? undefined

/** Makes the merged file final: no later upload replaces it. */
export function closeUploadKey(key: string) {
  db.update(uploadKeys).set({ isClosed: true }).where(eq(uploadKeys.key, key)).run()
}
