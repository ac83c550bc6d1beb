/*
 * Implements the book contract: lists and statistics, the user's shelf, uploads, and the page
 * pictures. Most handlers take the user and the checked fields, call one function of the feature
 * and wrap its result in `ok`. Page pictures go out as SVG files instead, rendered from the
 * uploaded source or drawn from the library.
 */
import contract from '@contract/books'
import { HOUR } from '../../kernel/clock'
import { file, implement, notFound, ok, refuse } from '../../kernel/endpoint'
import { defineLimit, spendLimits } from '../../kernel/limits'
import { findBook, readableBook } from './access'
import { bookTypes, typeNameOf } from './bookTypes'
import { drawLibraryPage } from './library/catalogue'
import { bookPageOf, bookRecordOf, publicBooks, shelfOf, shelfStatisticsOf, typeStatisticsFor } from './lists'
import { addToShelf, removeFromShelf } from './shelf'
import { createBook, uploadedPage } from './uploadedBooks'

const uploadsPerUser = defineLimit(60, HOUR)

/**
 * Gives the book or refuses, so callers needn't handle a missing one.
 */
const requireBook = (id: string, userCode: string) => readableBook(id, userCode) ?? refuse('未找到该书籍', 202)

/**
 * Shared by the POST and DELETE routes. A book that no longer exists counts as removed, so
 * repeating the request succeeds, while one that exists but isn't readable for this user is
 * refused.
 */
function remove(userCode: string, id: string) {
  if (findBook(id)) removeFromShelf(userCode, requireBook(id, userCode))
  return ok<void>(undefined, '已移除')
}

export default implement(contract, {
  'GET /api/Book/GetBookTypes': () => ok(bookTypes),
  'GET /api/Book/GetBooksStatisticsByType': ({ user }) => ok(typeStatisticsFor(user.userCode)),
  'GET /api/Book/GetAllPublicBooks': () => ok(publicBooks()),
  'GET /api/Book/GetPublicBooksByType': ({ fields }) =>
    ok(bookPageOf(publicBooks(fields.bookTypeId), fields.pageNumber, fields.pageSize)),

  'GET /api/Book/GetUserBookStatistics': ({ user }) => ok(shelfStatisticsOf(user.userCode)),
  'GET /api/Book/GetUserAllBooks': ({ user }) => ok(shelfOf(user.userCode)),
  'GET /api/Book/GetUserBooksByType': ({ fields, user }) =>
    ok(bookPageOf(shelfOf(user.userCode, fields.bookTypeId), fields.pageNumber, fields.pageSize)),

  'POST /api/Book/AddPublicBookToMyBookshelf': ({ fields, user: { userCode } }) => {
    // The lookup comes first, so that an unknown id is refused before the shelf is touched.
    addToShelf(userCode, requireBook(fields.publicBookId, userCode).id)
    return ok(undefined, '已加入书架')
  },
  'POST /api/Book/:id': ({ fields, user }) => remove(user.userCode, fields.id),
  'DELETE /api/Book/:id': ({ fields, user }) => remove(user.userCode, fields.id),

  'POST /api/Book/upload': async ({ fields: { bookTypeId }, files, user: { userCode } }) => {
    if (!typeNameOf(bookTypeId)) refuse('请选择书籍类型', 202)
    const upload = files.find(({ field }) => field === 'uploadFile') ?? refuse('请选择文件', 202)
    // Spent only after the type and the file have been checked, so that an incomplete form doesn't
    // use up one of the 60 uploads an hour.
    spendLimits([uploadsPerUser(userCode)], '上传过于频繁')
    return ok(bookRecordOf(await createBook(userCode, bookTypeId, upload)), '上传成功')
  },

  'GET /artFile/Books/:id/:name': async ({ fields, reply }) => {
    const book = findBook(fields.id) ?? notFound()
    // Takes names like `12.svg` and gives 12. `0.svg`, `01.svg` and names with anything else
    // around the number are not found.
    const page = Number(/^([1-9]\d*)\.svg$/.exec(fields.name)?.[1] ?? notFound())
    if (page > book.totalPages) notFound()
    // A book with a `source` was uploaded and is rendered from it; the others are drawn from the
    // catalogue, which gives undefined for a page it lacks.
    const picture = book.source ? await uploadedPage(book, page) : (drawLibraryPage(book.id, page) ?? notFound())
    reply.header('cache-control', 'private, max-age=86400')
    return file('image/svg+xml', picture)
  },
})
