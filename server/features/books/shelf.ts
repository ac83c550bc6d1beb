/*
 * Puts books on a user's shelf and takes them off.
 */
import { and, eq } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { deleteUpload } from '../../kernel/uploads'
import { books, renderedPages, shelfEntries, type Book } from './tables'

/**
 * A book that is already there keeps its first addedAt, as user and book form the primary key.
 */
export const addToShelf = (userCode: string, bookId: string) =>
  db.insert(shelfEntries).values({ userCode, bookId, addedAt: now() }).onConflictDoNothing().run()

/** An uploaded book exists only on its owner's shelf, so it is deleted with its files. */
export function removeFromShelf(userCode: string, { id, source }: Book) {
  db.delete(shelfEntries)
    .where(and(eq(shelfEntries.userCode, userCode), eq(shelfEntries.bookId, id)))
    .run()
  if (!source) return
  // Read before the book is deleted: its rows here go with it by cascade, and the addresses would
  // be lost.
  for (const { address } of db.select().from(renderedPages).where(eq(renderedPages.bookId, id)).all())
    deleteUpload(address)
  db.delete(books).where(eq(books.id, id)).run()
  deleteUpload(source)
}
