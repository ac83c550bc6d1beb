import { eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { books } from './tables'

export const findBook = (id: string) => db.select().from(books).where(eq(books.id, id)).get()

/** A public book or one of the user's uploads. */
export function readableBook(id: string, userCode: string) {
  const book = findBook(id)
  return book && (book.owner ?? userCode) === userCode ? book : undefined
}
