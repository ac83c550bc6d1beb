import { data, endpoint, publicFile } from './endpoint'
import { filledText, integer, pageNumber, pageSize, text } from './fields'

export interface BookRecord {
  id: string
  title: string
  author: string
  publisher: string
  description: string
  bookTypeId: number
  bookTypeName: string
  totalPages: number
  /** The extension, with its dot. */
  format: string
  filePath: string
  addedDate: string
  /** Exists only on its owner's shelf, so that removing it there deletes it. */
  isUploaded: boolean
}

export interface BookType {
  id: number
  typeName: string
}

export interface BookTypeStatistics {
  bookTypeId: number
  bookTypeName: string
  publicBookCount: number
  totalBookCount: number
}

interface UserBookStatistics {
  totalBooks: number
  publicBooks: number
  completedBooks: number
}

export interface BookPage {
  books: BookRecord[]
  pagination: { hasNextPage: boolean }
}

const bookId = filledText(64)
const pageOfType = { bookTypeId: integer(), pageSize: pageSize(20), pageNumber }

export default {
  'GET /api/Book/GetBookTypes': endpoint({}, data<BookType[]>()),
  'GET /api/Book/GetBooksStatisticsByType': endpoint({}, data<BookTypeStatistics[]>()),
  'GET /api/Book/GetAllPublicBooks': endpoint({}, data<BookRecord[]>()),
  'GET /api/Book/GetPublicBooksByType': endpoint(pageOfType, data<BookPage>()),
  'GET /api/Book/GetUserBookStatistics': endpoint({}, data<UserBookStatistics>()),
  'GET /api/Book/GetUserAllBooks': endpoint({}, data<BookRecord[]>()),
  'GET /api/Book/GetUserBooksByType': endpoint(pageOfType, data<BookPage>()),
  'POST /api/Book/AddPublicBookToMyBookshelf': endpoint({ publicBookId: bookId }, data()),
  /** A PDF, EPUB, text file or picture in the part "uploadFile". */
  'POST /api/Book/upload': endpoint({ bookTypeId: integer() }, data<BookRecord>(), {
    once: true,
    upload: true,
    maxBytes: 200 * 1024 * 1024,
  }),
  /** Takes a book off the shelf; an uploaded one is deleted. */
  'POST /api/Book/:id': endpoint({ id: bookId }, data()),
  'DELETE /api/Book/:id': endpoint({ id: bookId }, data()),
  /** `name` is "1.svg" for the first page. Pictures carry no token, so an upload's id is a secret of its owner. */
  'GET /artFile/Books/:id/:name': publicFile({ id: bookId, name: text() }),
}
