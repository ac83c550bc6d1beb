import { readFileSync } from 'node:fs'
import { and, eq, inArray, or, sql } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { db } from '../../kernel/database'
import { deleteUpload, uploadAt } from '../../kernel/uploads'
import { certificates } from '../account/tables'
import { activities } from '../activities/tables'
import { avatars } from '../avatar/tables'
import { books, renderedPages } from '../books/tables'
import { chatMessages } from '../chat/tables'
import { courses, lessons } from '../courses/tables'
import { applicationForms } from '../creator/tables'
import { examEntries } from '../exams/tables'
import { posts } from '../posts/tables'
import { profiles } from '../profile/tables'
import { uploadChunks, uploadKeys } from '../recording/tables'
import { examineeVideos } from '../school/tables'

const ADDRESS_LENGTH = '/uploads/'.length + 36

/** Every column that may hold addresses of uploads, after the one that says whose row it is. */
const ownColumns: [owner: SQLiteColumn, ...addresses: SQLiteColumn[]][] = [
  [avatars.userCode, avatars.address],
  [profiles.userCode, profiles.wallpaper],
  [certificates.userCode, certificates.portrait, certificates.national],
  [applicationForms.userCode, applicationForms.submitted, applicationForms.approved],
  [posts.userCode, posts.images, posts.cover, posts.stream],
  [chatMessages.fromUserCode, chatMessages.payload],
  [courses.author, courses.cover],
  [activities.publisher, activities.coverImg, activities.description, activities.content, activities.files],
  [uploadKeys.owner, uploadKeys.merged],
  [examEntries.userCode, examEntries.videoFile, examEntries.videoStream],
  [books.owner, books.source],
]

/** The same for rows that don't say whose they are; each column holds one address. */
const sharedColumns = [
  uploadChunks.address,
  renderedPages.address,
  examineeVideos.address,
  lessons.cover,
  lessons.video,
  lessons.stream,
]

const ownRows = ([owner, ...columns]: (typeof ownColumns)[number], userCode: string) =>
  db
    .select({
      texts: sql.join(
        columns.map((column) => sql`ifnull(${column}, '')`),
        sql` || `,
      ),
    })
    .from(owner.table as SQLiteTable)
    .where(and(eq(owner, userCode), or(...columns.map((column) => sql`instr(${column}, '/uploads/')`))))
    .all()

const rowsWith = (column: SQLiteColumn, addresses: string[]) => {
  const start = sql`substr(${column}, 1, ${ADDRESS_LENGTH})`
  return db
    .select({ start })
    .from(column.table as SQLiteTable)
    .where(inArray(start, sql`(select value from json_each(${JSON.stringify(addresses)}))`))
    .all()
}

/** Without the suffix and extension. */
const addressesIn = (text: string) => text.match(/\/uploads\/[\da-f-]{36}/g) ?? []

/** Of files that still exist, and of those that they name if they are playlists. */
function withParts(addresses: string[]): string[] {
  return addresses.flatMap((address) => {
    const upload = uploadAt(address)
    if (!upload) return []
    const isPlaylist = upload.type === 'audio/mpegurl'
    return [address, ...(isPlaylist ? withParts(addressesIn(readFileSync(upload.path, 'utf8'))) : [])]
  })
}

/** Deletes a file, and what it names if it is a playlist. */
export const deleteWithParts = (address: string) => withParts(addressesIn(address)).forEach(deleteUpload)

/** Deletes the files of these addresses that nothing of their owner's shows. What others refer to keeps no file. */
export function deleteUnused(owner: string, addresses: string[]) {
  const files = withParts(addressesIn(addresses.join()))
  if (!files.length) return
  const rows = [ownColumns.map((columns) => ownRows(columns, owner)), sharedColumns.map((one) => rowsWith(one, files))]
  const named = new Set(addressesIn(JSON.stringify(rows)))
  const used = new Set(withParts(files.filter((address) => named.has(address))))
  files.filter((address) => !used.has(address)).forEach(deleteUpload)
}
