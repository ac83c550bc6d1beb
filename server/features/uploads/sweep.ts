import { readFile } from 'node:fs/promises'
import { setImmediate as letOthersRun } from 'node:timers/promises'
import { eq, getTableName, lt } from 'drizzle-orm'
import { DAY, now } from '../../kernel/clock'
import { db, sqlite, transaction } from '../../kernel/database'
import { logFailure } from '../../kernel/failures'
import { defineJob } from '../../kernel/jobs'
import { tableNames } from '../../kernel/seeding'
import { uploads } from '../../kernel/tables'
import { deleteUpload, uploadById } from '../../kernel/uploads'
import { convertedVideos } from './tables'

/** How long a file's address may wait in an open form or an unsent message. */
const WAITING_TIME = 7 * DAY

const ROWS_AT_ONCE = 1000
const UPLOAD_ID = /[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[\da-f]{4}-[\da-f]{12}/g
/** What every text with an id matches; the expression above then decides. */
const MAY_HOLD_ID = "'*-4[0-9a-f][0-9a-f][0-9a-f]-*'"

const ownTables: string[] = [uploads, convertedVideos].map(getTableName)

const textColumnsOf = (table: string) =>
  sqlite
    .prepare<[string], string>("select name from pragma_table_info(?) where type = 'text' collate nocase")
    .pluck()
    .all(table)

/** Every text of every table that may hold the id of an upload, in whatever form: an address, a list, markup, JSON. */
async function* textsWithIds() {
  for (const table of tableNames().filter((name) => !ownTables.includes(name))) {
    const columns = textColumnsOf(table).map((name) => `"${name}"`)
    if (!columns.length) continue
    const rowEnd = sqlite
      .prepare<[number], number>(
        `select rowid from "${table}" where rowid > ? order by rowid limit 1 offset ${ROWS_AT_ONCE}`,
      )
      .pluck()
    const texts = sqlite
      .prepare<[number, number], string>(
        `select concat_ws(' ', ${columns.join()}) as texts from "${table}" where rowid > ? and rowid <= ? and texts glob ${MAY_HOLD_ID}`,
      )
      .pluck()
    for (let start = Number.MIN_SAFE_INTEGER; start < Number.MAX_SAFE_INTEGER;) {
      const end = rowEnd.get(start) ?? Number.MAX_SAFE_INTEGER
      yield* texts.all(start, end)
      start = end
      await letOthersRun()
    }
  }
  // Streams from before videos were converted into folders: a playlist names its parts.
  for (const { id } of db.select().from(uploads).where(eq(uploads.type, 'audio/mpegurl')).all())
    yield await readFile(uploadById(id)?.path ?? '', 'utf8').catch(() => '')
}

/** Deletes the uploads that nothing refers to, once that time has passed. */
async function deleteUnreferenced() {
  const isOld = lt(uploads.createdAt, now() - WAITING_TIME)
  const unused = new Set(
    db
      .select({ id: uploads.id })
      .from(uploads)
      .where(isOld)
      .all()
      .map(({ id }) => id),
  )
  for await (const text of textsWithIds()) for (const [id] of text.matchAll(UPLOAD_ID)) unused.delete(id)
  for (const id of unused) {
    transaction(() => deleteUpload(`/uploads/${id}`))
    await letOthersRun()
  }
}

export const scheduleSweep = defineJob('unusedUploads', () => {
  scheduleSweep('', now() + DAY)
  void deleteUnreferenced().catch((error) => logFailure('未使用的上传文件无法清理', error))
})
