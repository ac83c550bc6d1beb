/*
 * Stores a user's bookmarks, many to a book, and one row of progress for each user and book.
 */
import { index, integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { userColumn } from '../../kernel/tables'
import { bookColumn } from '../books/tables'

/**
 * The unique index lets one user store a request key once; rows whose key is null are not held to
 * it. The other index serves the list of one book.
 */
export const bookmarks = sqliteTable(
  'bookmarks',
  {
    /** Never reused, because a removal may be sent twice. */
    id: integer().primaryKey({ autoIncrement: true }),
    userCode: userColumn(),
    bookId: bookColumn(),
    pageNumber: integer().notNull(),
    title: text().notNull(),
    textSelection: text().notNull(),
    position: text().notNull(),
    note: text().notNull(),
    requestKey: text(),
    createdAt: integer().notNull(),
  },
  (table) => [
    index('bookmarks_book').on(table.userCode, table.bookId),
    uniqueIndex('bookmarks_request').on(table.userCode, table.requestKey),
  ],
)

/**
 * The pair as primary key lets progress be written as an insert that turns into an update.
 */
export const readingProgress = sqliteTable(
  'readingProgress',
  {
    userCode: userColumn(),
    bookId: bookColumn(),
    /** Counts from 1. */
    currentPage: integer().notNull(),
    /** Stays set once the last page was reached. */
    isCompleted: integer({ mode: 'boolean' }).notNull().default(false),
  },
  (table) => [primaryKey({ columns: [table.userCode, table.bookId] })],
)
