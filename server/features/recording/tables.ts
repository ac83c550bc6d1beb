import { integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export interface MergedFile {
  address: string
  /** The HLS playlist of a video that could be converted; else the same as `address`. */
  streamAddress: string
  /** 0 for a picture, and for a video that was kept as it came. */
  seconds: number
  size: number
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
  },
  (table) => [primaryKey({ columns: [table.key, table.position] })],
)
