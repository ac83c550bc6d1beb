/*
 * Keeps a reader's bookmarks and the page reached in each book. Adding a bookmark and saving
 * progress both pass through bookWithPage, which stops at an unreadable book or a page past its
 * end before anything is stored. Adding can be repeated: a request key already stored for the user
 * returns the earlier bookmark. The queries here are limited to the user's own rows.
 */
import { and, eq } from 'drizzle-orm'
import contract, { type ServerBookmark } from '@contract/bookmarks'
import { localTime, now } from '../../kernel/clock'
import { columnsOf, countRows, db } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { readableBook } from '../books/access'
import { bookmarks, readingProgress } from './tables'

const MAX_KEY_LENGTH = 64
/** The list of all books has no pages. */
const MAX_BOOKMARKS = 1000

/** With code 404 the reader gives up what it still had to send for the book. */
function bookWithPage(bookId: string, pageNumber: number, userCode: string) {
  const book = readableBook(bookId, userCode) ?? refuse('未找到书籍', 404)
  return pageNumber <= book.totalPages ? book : refuse(`本书只有${book.totalPages}页`, 202)
}

const recordOf = ({ userCode: _, createdAt, ...bookmark }: typeof bookmarks.$inferSelect): ServerBookmark => ({
  ...bookmark,
  createTime: localTime(createdAt),
})

const addedWith = (requestKey: string, userCode: string) =>
  db
    .select()
    .from(bookmarks)
    .where(and(eq(bookmarks.userCode, userCode), eq(bookmarks.requestKey, requestKey)))
    .get()

export default implement(contract, {
  'POST /api/Book/UpdateReadingProgress': ({ fields: { bookId, currentPage }, user: { userCode } }) => {
    const isLastPage = currentPage === bookWithPage(bookId, currentPage, userCode).totalPages
    // isCompleted is present only on the last page; otherwise an update leaves the column as it
    // was and an insert takes its default, false.
    const set = { currentPage, ...(isLastPage && { isCompleted: true }) }
    db.insert(readingProgress)
      .values({ userCode, bookId, ...set })
      .onConflictDoUpdate({ target: [readingProgress.userCode, readingProgress.bookId], set })
      .run()
    return ok()
  },

  'POST /api/bookmark/add': ({ fields, user: { userCode }, request }) => {
    // An absent or empty header becomes null, which the unique index lets repeat.
    const requestKey = String(request.headers['idempotency-key'] ?? '') || null
    if (requestKey && requestKey.length > MAX_KEY_LENGTH) refuse('请求标识过长', 202)
    // Looked up before the book and the limit are checked, so a repeated request still gets its
    // bookmark when the list is full by now.
    const earlier = requestKey && addedWith(requestKey, userCode)
    if (earlier) return ok(recordOf(earlier))

    bookWithPage(fields.bookId, fields.pageNumber, userCode)
    if (countRows(bookmarks, eq(bookmarks.userCode, userCode)) >= MAX_BOOKMARKS)
      refuse(`最多保存${MAX_BOOKMARKS}个书签，请先删除不需要的`, 202)
    const title = fields.title || `第${fields.pageNumber}页`
    // The values after the spread win over fields of the same name.
    const values = { ...columnsOf(bookmarks, fields), title, userCode, requestKey, createdAt: now() }
    return ok(recordOf(db.insert(bookmarks).values(values).returning().get()))
  },

  'GET /api/Bookmark/list': ({ fields: { bookId }, user }) => {
    const rows = db
      .select()
      .from(bookmarks)
      .where(and(eq(bookmarks.userCode, user.userCode), bookId ? eq(bookmarks.bookId, bookId) : undefined))
      .orderBy(bookmarks.id)
      .all()
    return ok(rows.map(recordOf))
  },

  'POST /api/Bookmark/delete/:id': ({ fields: { id }, user }) => {
    // An id that is not a number matches no stored bookmark and still gets ok, as does one already
    // deleted.
    if (/^\d+$/.test(id))
      db.delete(bookmarks)
        .where(and(eq(bookmarks.userCode, user.userCode), eq(bookmarks.id, Number(id))))
        .run()
    return ok()
  },
})
