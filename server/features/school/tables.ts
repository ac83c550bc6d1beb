/*
 * Defines the SQLite tables for schools, their members and deals, and their tests. Below a school
 * the rows form a chain: a test has rooms, a room has teachers and examinees, and an examinee has
 * videos and scores. Deleting a row from the test downwards cascades to what hangs below it, which
 * SQLite does only on connections that have foreign keys switched on. The row types at the end are
 * derived from the tables, so they follow a change of columns.
 */
import { index, integer, primaryKey, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { DealStatus } from '@contract/school'
import { userColumn } from '../../kernel/tables'

export const schools = sqliteTable('schools', {
  id: integer().primaryKey(),
  name: text().notNull(),
})

/**
 * A function, so that each table gets a column builder of its own. There is no cascade here: with
 * foreign keys enforced, a school can't be deleted while members, deals or tests refer to it.
 */
const schoolColumn = () =>
  integer()
    .notNull()
    .references(() => schools.id)

/**
 * The primary key allows one role for each account in a school. It begins with the account, so
 * finding the members of a school needs the separate index.
 */
export const schoolMembers = sqliteTable(
  'schoolMembers',
  {
    userCode: userColumn(),
    schoolID: schoolColumn(),
    /** "1" or "5" administrator, "2" teacher, "101" student. */
    role: text().notNull(),
    sex: text().notNull().default(''),
  },
  (table) => [
    primaryKey({ columns: [table.userCode, table.schoolID] }),
    index('schoolMembers_school').on(table.schoolID),
  ],
)

/**
 * Unlike memberships, deals have no unique pair of account and school, so several can stand side
 * by side.
 */
export const schoolDeals = sqliteTable(
  'schoolDeals',
  {
    id: integer().primaryKey(),
    userCode: userColumn(),
    schoolID: schoolColumn(),
    /** The role that approving gives. */
    role: text().notNull(),
    contactsName: text().notNull(),
    contactsPhone: text().notNull(),
    contactsPosition: text().notNull(),
    status: text().$type<DealStatus>().notNull(),
  },
  (table) => [index('schoolDeals_user').on(table.userCode)],
)

/** Never reused, so that a late upload can't reach the successor of a deleted row. */
const idColumn = () => integer().primaryKey({ autoIncrement: true })

export const schoolTests = sqliteTable(
  'schoolTests',
  {
    id: idColumn(),
    schoolID: schoolColumn(),
    name: text().notNull(),
    professionId: integer().notNull(),
    typeId: integer().notNull(),
    isAnonymous: integer({ mode: 'boolean' }).notNull().default(false),
    /** A test without times takes those of its first room. */
    startsAt: integer(),
    endsAt: integer(),
    createdAt: integer().notNull(),
  },
  (table) => [index('schoolTests_school').on(table.schoolID)],
)

/**
 * The score sheet compares the number of stored videos with takes: with takes at 2 and one video,
 * an examinee still counts as waiting to be recorded.
 */
export const testRooms = sqliteTable(
  'testRooms',
  {
    id: idColumn(),
    testId: integer()
      .notNull()
      .references(() => schoolTests.id, { onDelete: 'cascade' }),
    name: text().notNull(),
    subjectId: integer().notNull(),
    startsAt: integer().notNull(),
    endsAt: integer().notNull(),
    takes: integer().notNull().default(1),
    maxSeconds: integer().notNull().default(360),
    hasPrompt: integer({ mode: 'boolean' }).notNull().default(true),
  },
  (table) => [index('testRooms_test').on(table.testId)],
)

const roomColumn = () =>
  integer()
    .notNull()
    .references(() => testRooms.id, { onDelete: 'cascade' })

/**
 * The duty is part of the key, so one account can be both invigilator and judge in the same room,
 * but hold each duty only once.
 */
export const roomTeachers = sqliteTable(
  'roomTeachers',
  {
    roomId: roomColumn(),
    userCode: userColumn(),
    duty: text({ enum: ['invigilator', 'judge'] }).notNull(),
  },
  (table) => [
    primaryKey({ columns: [table.roomId, table.duty, table.userCode] }),
    index('roomTeachers_user').on(table.userCode),
  ],
)

/**
 * The unique index refuses a second examinee of the same name in a room; the same name in another
 * room is fine.
 */
export const roomExaminees = sqliteTable(
  'roomExaminees',
  {
    id: idColumn(),
    roomId: roomColumn(),
    /** Counts from 1 in each room, and never changes. */
    num: integer().notNull().default(0),
    name: text().notNull(),
    sex: text().notNull(),
    track1: text().notNull().default(''),
    key1: text().notNull().default(''),
    track2: text().notNull().default(''),
    key2: text().notNull().default(''),
    /** The picked track, 1 or 2; 0 is none. */
    pickedTrack: integer().notNull().default(0),
    trackNumber: text().notNull().default(''),
    isAbsent: integer({ mode: 'boolean' }).notNull().default(false),
  },
  (table) => [uniqueIndex('roomExaminees_name').on(table.roomId, table.name)],
)

/**
 * The cascade removes rows but not uploaded files. deleteVideos finds those by joining examinees
 * and rooms, so it has to run before these rows are gone.
 */
const examineeColumn = () =>
  integer()
    .notNull()
    .references(() => roomExaminees.id, { onDelete: 'cascade' })

/**
 * One row for each take of an examinee. saveVideo names this key as its conflict target to
 * overwrite a take.
 */
export const examineeVideos = sqliteTable(
  'examineeVideos',
  {
    examineeId: examineeColumn(),
    /** Counts from 1. */
    take: integer().notNull(),
    address: text().notNull(),
    seconds: integer().notNull(),
    /** The app's own name for the recording; empty if it gave none. */
    recordingID: text().notNull().default(''),
  },
  (table) => [primaryKey({ columns: [table.examineeId, table.take] })],
)

export const examineeScores = sqliteTable(
  'examineeScores',
  {
    examineeId: examineeColumn(),
    judge: userColumn(),
    score: real().notNull(),
    comment: text().notNull().default(''),
  },
  (table) => [primaryKey({ columns: [table.examineeId, table.judge] })],
)

export type TestRow = typeof schoolTests.$inferSelect
export type RoomRow = typeof testRooms.$inferSelect
export type ExamineeRow = typeof roomExaminees.$inferSelect
export type Duty = (typeof roomTeachers.$inferSelect)['duty']
