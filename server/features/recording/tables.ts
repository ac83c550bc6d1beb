import { integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export interface MergedFile {
  address: string
  size: number
  recordingID?: string
  /** Only in older rows, whose videos were converted at once: the HLS playlist, or the same as `address`. */
  streamAddress?: string
  seconds?: number
}

export const uploadKeys = sqliteTable('upload_keys', {
  key: text().primaryKey(),
  owner: userColumn(),
  kind: text({ enum: ['video', 'image'] }).notNull(),
  isClosed: integer({ mode: 'boolean' }).notNull().default(false),
  merged: text({ mode: 'json' }).$type<MergedFile>(),
})

export const uploadChunks = sqliteTable(
  'upload_chunks',
  {
    key: text()
      .notNull()
      .references(() => uploadKeys.key, { onDelete: 'cascade' }),
    position: integer().notNull(),
    total: integer().notNull(),
    address: text().notNull(),
    size: integer().notNull(),
    /** Tells the recordings apart that are sent to the same key; empty from older apps. */
    recordingID: text().notNull().default(''),
  },
  (table) => [primaryKey({ columns: [table.key, table.position] })],
)
