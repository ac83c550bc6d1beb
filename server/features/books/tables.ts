import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { accounts, userColumn } from '../../kernel/tables'

export const books = sqliteTable(
  'books',
  {
    id: text().primaryKey(),
    title: text().notNull(),
    author: text().notNull().default(''),
    publisher: text().notNull().default(''),
    description: text().notNull().default(''),
    typeId: integer().notNull(),
    totalPages: integer().notNull(),
    format: text().notNull(),
    /** The rules that divided an EPUB into pages. */
    layout: integer().notNull().default(1),
    /** Who uploaded it; a book of the public library has no owner. */
    owner: text().references(() => accounts.userCode),
    /** The address of the uploaded file. */
    source: text(),
    createdAt: integer().notNull(),
  },
  (table) => [index('books_owner').on(table.owner, table.typeId)],
)

export type Book = typeof books.$inferSelect

/** Its row is deleted with the book. */
export const bookColumn = () =>
  text()
    .notNull()
    .references(() => books.id, { onDelete: 'cascade' })

export const shelfEntries = sqliteTable(
  'shelf_entries',
  { userCode: userColumn(), bookId: bookColumn(), addedAt: integer().notNull() },
  (table) => [primaryKey({ columns: [table.userCode, table.bookId] })],
)

/** The pages of uploaded books that have been rendered so far. */
export const renderedPages = sqliteTable(
  'rendered_pages',
  { bookId: bookColumn(), page: integer().notNull(), address: text().notNull() },
  (table) => [primaryKey({ columns: [table.bookId, table.page] })],
)
