/*
 * Defines the SQLite tables for activities and for the registrations that link users to them.
 * Stored states cover only what someone decided or did; Ongoing, Finished and Absent are computed
 * on reading.
 */
import { index, integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { ActivityAttachment } from '@contract/activities'
import { userColumn } from '../../kernel/tables'

/**
 * Times are epoch milliseconds. The index serves lists that pick a state and then filter or sort
 * by start time.
 */
export const activities = sqliteTable(
  'activities',
  {
    id: integer().primaryKey(),
    publisher: userColumn(),
    state: text({ enum: ['Draft', 'Pending', 'Approved', 'Rejected', 'Cancelled'] }).notNull(),
    title: text().notNull(),
    categoryId: integer(),
    description: text().notNull(),
    content: text().notNull(),
    coverImg: text().notNull().default(''),
    organizer: text().notNull(),
    location: text().notNull(),
    latitude: real().notNull().default(0),
    longitude: real().notNull().default(0),
    startTime: integer().notNull(),
    endTime: integer().notNull(),
    enrollmentEndTime: integer().notNull(),
    maxEnrollment: integer().notNull(),
    tags: text({ mode: 'json' }).$type<string[]>().notNull().default([]),
    files: text({ mode: 'json' }).$type<ActivityAttachment[]>().notNull().default([]),
    /** Null when the activity has no check-in. */
    checkIn: text({ mode: 'json' }).$type<{ code: string; opensAt: number; closesAt: number; radius: number }>(),
    views: integer().notNull().default(0),
    createdAt: integer().notNull(),
  },
  (table) => [index('activities_state').on(table.state, table.startTime)],
)

/**
 * One row per activity and user, whose status changes in place. The unique index enforces this and
 * is also the conflict target of `setStatus`, whose upsert would fail without it. The second index
 * finds a user's registrations across activities.
 */
export const activityRegistrations = sqliteTable(
  'activityRegistrations',
  {
    id: integer().primaryKey(),
    activityId: integer()
      .notNull()
      .references(() => activities.id),
    userCode: userColumn(),
    status: text({ enum: ['Registered', 'Attended', 'Cancelled'] }).notNull(),
  },
  (table) => [
    uniqueIndex('activityRegistrations_pair').on(table.activityId, table.userCode),
    index('activityRegistrations_user').on(table.userCode),
  ],
)
