import { index, integer, primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { MentionEntry } from '@contract/posts/interactions'
import { userColumn } from '../../kernel/tables'

const writtenText = () => ({
  content: text().notNull(),
  mentions: text({ mode: 'json' }).$type<MentionEntry[]>().notNull(),
})

/** Who did something to which post or course, and when. */
const actionColumns = () => ({
  workType: text({ enum: ['post', 'course'] }).notNull(),
  workId: integer().notNull(),
  userCode: userColumn(),
  createdAt: integer().notNull(),
})

export const posts = sqliteTable(
  'posts',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    ...writtenText(),
    hashtagStr: text().notNull().default(''),
    /** Addresses joined by ",": the pictures, or the one video. */
    images: text().notNull(),
    isVideo: integer({ mode: 'boolean' }).notNull().default(false),
    cover: text().notNull().default(''),
    stream: text().notNull().default(''),
    duration: real().notNull().default(0),
    /** Pending until it is approved and its time has come. */
    state: text({ enum: ['pending', 'shown', 'refused', 'deleted'] }).notNull(),
    publishedAt: integer().notNull(),
  },
  (table) => [index('posts_time').on(table.publishedAt), index('posts_author').on(table.userCode, table.publishedAt)],
)

export const topics = sqliteTable('topics', {
  id: integer().primaryKey(),
  name: text().notNull().unique(),
  viewCount: integer().notNull().default(0),
})

export const postTopics = sqliteTable(
  'postTopics',
  {
    topicId: integer()
      .notNull()
      .references(() => topics.id),
    postId: integer()
      .notNull()
      .references(() => posts.id),
  },
  (table) => [primaryKey({ columns: [table.topicId, table.postId] })],
)

export const comments = sqliteTable(
  'comments',
  {
    id: integer().primaryKey(),
    ...actionColumns(),
    ...writtenText(),
    /** The top-level comment of a reply; 0 for a comment on the work. */
    parentId: integer().notNull().default(0),
    answeredUser: userColumn(),
    /** Where the writer was when they wrote it, as their profile showed it. */
    location: text().notNull().default(''),
    /** By which the writer's phone knows a comment whose answer was lost. */
    requestKey: text().notNull().default(''),
  },
  (table) => [index('comments_thread').on(table.workType, table.workId, table.parentId)],
)

export const likes = sqliteTable(
  'likes',
  { ...actionColumns(), commentId: integer().notNull().default(0) },
  (table) => [primaryKey({ columns: [table.workType, table.workId, table.commentId, table.userCode] })],
)

export const shares = sqliteTable('shares', { id: integer().primaryKey(), ...actionColumns() }, (table) => [
  index('shares_work').on(table.workType, table.workId),
])

export const reports = sqliteTable(
  'reports',
  { ...actionColumns(), commentId: integer().notNull().default(0), reason: text().notNull() },
  (table) => [primaryKey({ columns: [table.workType, table.workId, table.commentId, table.userCode] })],
)
