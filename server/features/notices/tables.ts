import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { MessageDetails } from '@contract/notices'
import { userColumn } from '../../kernel/tables'

/** With the user codes of those whom an exam notice is about. */
export type StoredDetails = MessageDetails & { examinees?: string[] }

const noticeColumns = () => ({
  id: integer().primaryKey(),
  /** The reader. */
  userCode: userColumn(),
  createdAt: integer().notNull(),
  isRead: integer({ mode: 'boolean' }).notNull().default(false),
})

export const systemMessages = sqliteTable(
  'systemMessages',
  {
    ...noticeColumns(),
    messageType: integer().notNull(),
    bigMessageType: integer().notNull(),
    details: text({ mode: 'json' }).$type<StoredDetails>().notNull(),
    /** The exam that it is about, which is read when the message is listed. */
    examId: integer(),
  },
  (table) => [index('systemMessages_reader').on(table.userCode, table.createdAt)],
)

/** Somebody has liked or commented on the reader's work, or mentioned the reader. */
export const interactions = sqliteTable(
  'interactions',
  {
    ...noticeColumns(),
    kind: text({ enum: ['like', 'comment', 'mention'] }).notNull(),
    actor: userColumn(),
    workType: text({ enum: ['post', 'course'] }).notNull(),
    workId: integer().notNull(),
    /** The comment that was written or liked; 0 for the work itself. */
    commentId: integer().notNull().default(0),
    parentCommentId: integer().notNull().default(0),
    content: text().notNull().default(''),
    image: text().notNull().default(''),
    isDeleted: integer({ mode: 'boolean' }).notNull().default(false),
  },
  (table) => [
    index('interactions_reader').on(table.userCode, table.createdAt),
    index('interactions_work').on(table.workType, table.workId),
  ],
)
