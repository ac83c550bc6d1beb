import { sql } from 'drizzle-orm'
import { blob, index, integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'

export const accounts = sqliteTable(
  'accounts',
  {
    userCode: text().primaryKey(),
    phoneNumber: text().notNull(),
    phoneChangeTime: text().notNull().default(''),
    nickname: text().notNull().default(''),
    /** "101" student, "1001" teacher or judge, "1" administrator, "2" school teacher. */
    identity: text().notNull().default('101'),
    isVip: text().notNull().default('0'),
    email: text().notNull().default(''),
    /** The bound WeChat account; empty when there is none. */
    wechat: text().notNull().default(''),
    passwordHash: text().notNull().default(''),
    cancelled: integer({ mode: 'boolean' }).notNull().default(false),
    createdAt: integer().notNull(),
  },
  (table) => [
    uniqueIndex('accounts_phone_in_use')
      .on(table.phoneNumber)
      .where(sql`phoneNumber != '' and not cancelled`),
    index('accounts_phone').on(table.phoneNumber),
    index('accounts_nickname').on(table.nickname),
    index('accounts_wechat').on(table.wechat),
  ],
)

/** A column that names an account. */
export const userColumn = () =>
  text()
    .notNull()
    .references(() => accounts.userCode)

export const sessions = sqliteTable(
  'sessions',
  { tokenHash: text().primaryKey(), userCode: userColumn(), usedAt: integer().notNull() },
  (table) => [index('sessions_user').on(table.userCode)],
)

export const uploads = sqliteTable(
  'uploads',
  {
    /** Also the file's name on disk. */
    id: text().primaryKey(),
    owner: userColumn(),
    type: text().notNull(),
    size: integer().notNull(),
    createdAt: integer().notNull(),
  },
  (table) => [index('uploads_owner').on(table.owner, table.createdAt, table.size)],
)

/** What a request that is done only once was answered, for its repetition after a lost reply. */
export const answeredRequests = sqliteTable(
  'answeredRequests',
  { id: text().primaryKey(), answer: blob({ mode: 'buffer' }).notNull(), createdAt: integer().notNull() },
  (table) => [index('answeredRequests_time').on(table.createdAt)],
)

/** How often an account has had an endpoint write something on its latest day. */
export const dailyUses = sqliteTable(
  'dailyUses',
  { userCode: userColumn(), endpoint: text().notNull(), day: integer().notNull(), uses: integer().notNull() },
  (table) => [primaryKey({ columns: [table.userCode, table.endpoint] })],
)

export const jobs = sqliteTable(
  'jobs',
  { kind: text().notNull(), subject: text().notNull(), dueAt: integer().notNull() },
  (table) => [primaryKey({ columns: [table.kind, table.subject] }), index('jobs_due').on(table.dueAt)],
)

export const seededFeatures = sqliteTable('seededFeatures', { name: text().primaryKey() })
