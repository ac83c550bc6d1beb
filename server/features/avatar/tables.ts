import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const avatarFrames = sqliteTable('avatarFrames', {
  userCode: userColumn().primaryKey(),
  imageUrl: text().notNull(),
})
