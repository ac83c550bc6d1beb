import { integer, primaryKey, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { ApplicationDetails, CreativeField, Identity } from '@contract/creator/application'
import { userColumn } from '../../kernel/tables'

export const NOT_APPLIED = -100
export const REFUSED = -1
export const UNDER_REVIEW = 0
export const ACCEPTED = 1

export const creatorApplications = sqliteTable('creatorApplications', {
  userCode: userColumn().primaryKey(),
  state: integer().notNull(),
  acceptedAt: integer(),
  /** The teaching field: a specialty's id. */
  specialID: integer().notNull().default(0),
  title: text().notNull().default(''),
  introduction: text().notNull().default(''),
  /** Out of 5, set by the operator. */
  rating: real().notNull().default(5),
})

export interface ApplicationForm extends Identity, ApplicationDetails {
  creativeContent: CreativeField[]
  auxiliaryPicture: string[]
}

/** What an applicant has filled in. A teacher who sends new details stays a teacher, whatever becomes of them. */
export const applicationForms = sqliteTable('applicationForms', {
  userCode: userColumn().primaryKey(),
  /** Of the latest form. */
  state: integer().notNull(),
  submitted: text({ mode: 'json' }).$type<ApplicationForm>().notNull(),
  /** The only one that others get to see anything of. */
  approved: text({ mode: 'json' }).$type<ApplicationForm>(),
})

/** The art-score ledger. A balance is the sum of its owner's entries. */
export const artScoreEntries = sqliteTable(
  'artScoreEntries',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    kind: text({ enum: ['task', 'exchange', 'expiry'] }).notNull(),
    title: text().notNull(),
    amount: integer().notNull(),
    taskId: integer(),
    /** The day or month that a task was paid for. */
    cycle: text(),
    createdAt: integer().notNull(),
  },
  (table) => [uniqueIndex('artScoreEntries_oncePerCycle').on(table.userCode, table.taskId, table.cycle)],
)

/** How often a creator has done what a task asks for, in one cycle. */
export const creatorTaskCounts = sqliteTable(
  'creatorTaskCounts',
  { userCode: userColumn(), taskId: integer().notNull(), cycle: text().notNull(), count: integer().notNull() },
  (table) => [primaryKey({ columns: [table.userCode, table.taskId, table.cycle] })],
)

const counter = () => integer().notNull().default(0)

/** What one viewer did with one course on one day. */
export const courseViews = sqliteTable(
  'courseViews',
  {
    courseId: integer().notNull(),
    date: text().notNull(),
    viewer: userColumn(),
    plays: counter(),
    seconds: counter(),
    isComplete: integer({ mode: 'boolean' }).notNull().default(false),
  },
  (table) => [primaryKey({ columns: [table.courseId, table.date, table.viewer] })],
)

/** The seed's daily views; what really happens is added to them. Likes, comments and shares are always real rows. */
export const seededCourseDays = sqliteTable(
  'seededCourseDays',
  {
    author: userColumn(),
    date: text().notNull(),
    /** 0 for courses that no longer exist. */
    courseId: integer().notNull(),
    plays: counter(),
    validPlays: counter(),
    viewers: counter(),
    seconds: counter(),
    completions: counter(),
    replays: counter(),
  },
  (table) => [primaryKey({ columns: [table.author, table.date, table.courseId] })],
)
