import { MAX_BOOKMARK_NOTE } from './bookmarks/limits'
import { data, endpoint } from './endpoint'
import { filledText, integer, optionalText, text } from './fields'

export interface ServerBookmark {
  id: number
  bookId: string
  /** Counts from 1. */
  pageNumber: number
  title: string
  textSelection: string
  position: string
  note: string
  createTime: string
  /** The `Idempotency-Key` header that the bookmark was added with. */
  requestKey: string | null
}

const bookId = filledText(64, '缺少书籍ID')

export default {
  'POST /api/Book/UpdateReadingProgress': endpoint({ bookId, currentPage: integer(1) }, data()),
  /** A repeat with the same `Idempotency-Key` header yields the first bookmark. */
  'POST /api/bookmark/add': endpoint(
    {
      bookId,
      pageNumber: integer(1),
      title: optionalText(200),
      textSelection: optionalText(1000),
      position: optionalText(200),
      note: optionalText(MAX_BOOKMARK_NOTE, `备注不能超过${MAX_BOOKMARK_NOTE}字`),
    },
    data<ServerBookmark>(),
  ),
  /** Without `bookId`, the user's bookmarks in all books. */
  'GET /api/Bookmark/list': endpoint({ bookId: optionalText() }, data<ServerBookmark[]>()),
  /** Succeeds too when the bookmark is already gone. */
  'POST /api/Bookmark/delete/:id': endpoint({ id: text() }, data()),
}
