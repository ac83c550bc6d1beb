import { primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { uploads } from '../../kernel/tables'

export type VideoFormat = 'mp4' | 'hls'

/** The uploaded videos that have been converted, or can't be. */
export const convertedVideos = sqliteTable(
  'convertedVideos',
  {
    uploadId: text()
      .notNull()
      .references(() => uploads.id, { onDelete: 'cascade' }),
    format: text().$type<VideoFormat>().notNull(),
    /** Null if it can't be converted. */
    seconds: real(),
  },
  (table) => [primaryKey({ columns: [table.uploadId, table.format] })],
)
