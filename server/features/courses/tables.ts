import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

export const courses = sqliteTable(
  'courses',
  {
    id: integer().primaryKey({ autoIncrement: true }),
    author: userColumn(),
    title: text().notNull(),
    introduce: text().notNull().default(''),
    cover: text().notNull().default(''),
    /** Joined by commas. */
    tags: text().notNull().default(''),
    /** Where a reprint comes from; empty for the author's own work. */
    source: text().notNull().default(''),
    specialID: integer().notNull(),
    isCollection: integer({ mode: 'boolean' }).notNull(),
    /** A `ReviewState`. */
    state: integer().notNull(),
    /** Only a `ready` course is listed or reviewed. A deleted one stays for its buyers and for the author's earnings. */
    stage: text({ enum: ['uploading', 'ready', 'deleted'] })
      .notNull()
      .default('ready'),
    plays: integer().notNull().default(0),
    publishedAt: integer(),
    updatedAt: integer().notNull(),
  },
  (table) => [
    index('courses_author').on(table.author, table.state),
    index('courses_newest').on(table.state, table.publishedAt),
  ],
)

/** The upload keys of a lesson's files. */
interface LessonUpload {
  videoKey: string
  coverKey: string
  courseCoverKey: string
  isComplete: boolean
}

export const lessons = sqliteTable(
  'lessons',
  {
    id: integer().primaryKey({ autoIncrement: true }),
    courseId: integer()
      .notNull()
      .references(() => courses.id, { onDelete: 'cascade' }),
    /** From 1; 0 until its upload has ended. */
    position: integer().notNull(),
    title: text().notNull(),
    cover: text().notNull().default(''),
    /** The address of an upload, or of one of the seed's videos. It never leaves the server. */
    video: text().notNull().default(''),
    /** The address of its playlist, if it has been converted. */
    stream: text().notNull().default(''),
    seconds: integer().notNull().default(0),
    upload: text({ mode: 'json' }).$type<LessonUpload>(),
    createdAt: integer().notNull(),
    /** Since then the lesson is only for those who had already bought the course. */
    removedAt: integer(),
  },
  (table) => [index('lessons_course').on(table.courseId, table.position)],
)

/** A course without a row here is free. */
export const coursePrices = sqliteTable('coursePrices', {
  id: integer().primaryKey({ autoIncrement: true }),
  courseId: integer()
    .notNull()
    .unique()
    .references(() => courses.id, { onDelete: 'cascade' }),
  totalCents: integer().notNull(),
  chargedCents: integer().notNull(),
  isTrialAllowed: integer({ mode: 'boolean' }).notNull().default(false),
  /** A `TrialType`. */
  trialType: integer().notNull().default(1),
  trialValue: text().notNull().default(''),
  remark: text().notNull().default(''),
})

/** One row for each paid and confirmed order. */
export const coursePurchases = sqliteTable(
  'coursePurchases',
  {
    id: integer().primaryKey(),
    courseId: integer()
      .notNull()
      .references(() => courses.id),
    buyer: userColumn(),
    cents: integer().notNull(),
    createdAt: integer().notNull(),
  },
  (table) => [uniqueIndex('coursePurchases_once').on(table.courseId, table.buyer)],
)

export const banners = sqliteTable('banners', {
  id: integer().primaryKey(),
  /** 1 the home view, 2 the course view. */
  placement: integer().notNull(),
  cover: text().notNull(),
  title: text().notNull(),
  subtitle: text().notNull(),
  source: text().notNull(),
})
