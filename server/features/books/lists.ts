/*
 * Reads books and shelves from the database and shapes them for the contract. Rows pass through
 * `bookRecordOf`, whether they come from the public list or a shelf, and the finished lists can
 * then be cut into pages. A book without an owner is public, a rule that the filters and the
 * counts share.
 */
import { and, count, desc, eq, isNull, or, sql } from 'drizzle-orm'
import type { BookPage, BookRecord } from '@contract/books'
import { localTime } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { pageOf } from '../../kernel/endpoint'
import { readingProgress } from '../bookmarks/tables'
import { bookTypes, typeNameOf } from './bookTypes'
import { books, shelfEntries, type Book } from './tables'

/**
 * `addedAt` is the time of shelving for a shelf and the book's creation otherwise.
 */
export const bookRecordOf = (book: Book, addedAt = book.createdAt): BookRecord => ({
  id: book.id,
  title: book.title,
  author: book.author,
  publisher: book.publisher,
  description: book.description,
  bookTypeId: book.typeId,
  bookTypeName: typeNameOf(book.typeId) ?? '',
  totalPages: book.totalPages,
  format: book.format,
  filePath: `/artFile/Books/${book.id}`,
  addedDate: localTime(addedAt),
  isUploaded: book.owner !== null,
})

/**
 * Undefined means no filter, since `and` leaves out undefined conditions.
 */
const isOfType = (typeId?: number) => (typeId === undefined ? undefined : eq(books.typeId, typeId))

/**
 * The mapping calls `bookRecordOf` with the book alone; passed directly, it would get the index as
 * `addedAt`.
 */
export const publicBooks = (typeId?: number) =>
  db
    .select()
    .from(books)
    .where(and(isNull(books.owner), isOfType(typeId)))
    .orderBy(desc(books.createdAt))
    .all()
    .map((book) => bookRecordOf(book))

/**
 * Newest additions come first; the id settles the order of books added at the same moment.
 */
export const shelfOf = (userCode: string, typeId?: number) =>
  db
    .select({ book: books, addedAt: shelfEntries.addedAt })
    .from(shelfEntries)
    .innerJoin(books, eq(books.id, shelfEntries.bookId))
    .where(and(eq(shelfEntries.userCode, userCode), isOfType(typeId)))
    .orderBy(desc(shelfEntries.addedAt), books.id)
    .all()
    .map(({ book, addedAt }) => bookRecordOf(book, addedAt))

/**
 * With 25 books and a size of 10, page 2 has a next page (20 < 25) and page 3 has none.
 */
export const bookPageOf = (all: BookRecord[], page: number, size: number): BookPage => ({
  books: pageOf(all, page, size),
  pagination: { hasNextPage: page * size < all.length },
})

/**
 * `count` of a column skips nulls, so the difference is the books without an owner: 5 rows with 2
 * owners give 3.
 */
const publicCount = sql<number>`count(*) - count(${books.owner})`

/** Uploads count only for their owner. */
export function typeStatisticsFor(userCode: string) {
  const counts = db
    .select({ typeId: books.typeId, total: count(), publicCount })
    .from(books)
    .where(or(isNull(books.owner), eq(books.owner, userCode)))
    .groupBy(books.typeId)
    .all()
  return bookTypes.map(({ id, typeName }) => {
    // A type without books has no group in the result and gets zeros, so every type is listed.
    const { total = 0, publicCount = 0 } = counts.find(({ typeId }) => typeId === id) ?? {}
    return { bookTypeId: id, bookTypeName: typeName, publicBookCount: publicCount, totalBookCount: total }
  })
}

/**
 * The progress conditions belong in the join: in `where` they would drop unfinished books from the
 * totals. Those keep a null `bookId`, which `count` skips. An aggregate without grouping gives one
 * row even for an empty shelf, hence the `!`.
 */
export const shelfStatisticsOf = (userCode: string) =>
  db
    .select({ totalBooks: count(), publicBooks: publicCount, completedBooks: count(readingProgress.bookId) })
    .from(shelfEntries)
    .innerJoin(books, eq(books.id, shelfEntries.bookId))
    .leftJoin(
      readingProgress,
      and(
        eq(readingProgress.bookId, books.id),
        eq(readingProgress.userCode, userCode),
        eq(readingProgress.isCompleted, true),
      ),
    )
    .where(eq(shelfEntries.userCode, userCode))
    .get()!
