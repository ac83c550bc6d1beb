import { integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'

/** One row for each day on which a user opened the app. */
export const activeDays = sqliteTable(
  'activeDays',
  {
    userCode: userColumn(),
    day: integer().notNull(),
    questions: integer().notNull().default(0),
    studySeconds: integer().notNull().default(0),
    videoSeconds: integer().notNull().default(0),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.day] })],
)

/** Until when a user's time has been counted, by what it was spent on. */
export const countedTimes = sqliteTable(
  'countedTimes',
  {
    userCode: userColumn(),
    kind: text({ enum: ['questions', 'studySeconds', 'videoSeconds'] }).notNull(),
    until: integer().notNull(),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.kind] })],
)

/** The level that a user was last told of. */
export const announcedLevels = sqliteTable('announcedLevels', {
  userCode: userColumn().primaryKey(),
  level: integer().notNull(),
})

/** The courses and people that a user has looked at, each once. */
export const footprints = sqliteTable(
  'footprints',
  {
    id: integer().primaryKey({ autoIncrement: true }),
    userCode: userColumn(),
    kind: text({ enum: ['course', 'user'] }).notNull(),
    /** The course's id or the person's user code. */
    target: text().notNull(),
    visitedAt: integer().notNull(),
  },
  (table) => [uniqueIndex('footprints_once').on(table.userCode, table.kind, table.target)],
)

const optionalText = () => text().notNull().default('')

/** The row appears with the first change. */
export const profiles = sqliteTable('profiles', {
  userCode: userColumn().primaryKey(),
  sex: optionalText(),
  birthday: optionalText(),
  adress: optionalText(),
  school: optionalText(),
  major: optionalText(),
  introduce: optionalText(),
  wallpaper: optionalText(),
  ipRegion: optionalText(),
  /** "0" under review. */
  status: text().notNull().default('1'),
})
