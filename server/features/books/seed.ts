/*
 * Fills the library from the catalogue, then two users' shelves and one reading record. The books
 * go in first, as shelf entries reference their ids.
 */
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { STUDENT, TEACHER } from '../account/demoAccounts'
import { readingProgress } from '../bookmarks/tables'
import { typeIdOf } from './bookTypes'
import { catalogue, PUBLISHER } from './library/catalogue'
import { books, shelfEntries } from './tables'

const shelves: [userCode: string, bookIds: string[]][] = [
  [STUDENT, ['1', '3', '27', '30', '34']],
  [TEACHER, ['2', '28', '35']],
]

export default function seed() {
  // Creation dates step back a day per place, starting 30 days ago for the first book.
  db.insert(books)
    .values(
      catalogue.map(({ id, title, author, description, type, pages }, place) => ({
        id,
        title,
        author,
        description,
        publisher: PUBLISHER,
        typeId: typeIdOf(type),
        totalPages: pages.length + 1,
        format: '.svg',
        createdAt: now() - (30 + place) * DAY,
      })),
    )
    .run()
  // Ids stand latest first: the student's '1', '3' and '27' were added 1, 4 and 7 days ago.
  db.insert(shelfEntries)
    .values(
      shelves.flatMap(([userCode, ids]) =>
        ids.map((bookId, place) => ({ userCode, bookId, addedAt: now() - (1 + 3 * place) * DAY })),
      ),
    )
    .run()
  db.insert(readingProgress).values({ userCode: STUDENT, bookId: '27', currentPage: 6, isCompleted: true }).run()
}
