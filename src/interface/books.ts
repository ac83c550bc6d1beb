/*
 * Requests for the public library and the user's own bookshelf. Whole lists go through `listOf`,
 * while the queries by type are paged and share `pageResultOf`, which reduces a reply to its items
 * and whether more follow. Adding a public book and uploading one both use the upload transport.
 */
import type { Attempt } from '@/utils/attempt'
import { $get, listOf, recordOf, sendRequest, showRequestError, type Reply } from '@/utils/request'
import { $requestUpload } from '@/utils/transfers'
import type { BookPage } from '@contract/books'

interface PageOfType {
  bookTypeId: number
  pageSize: number
  pageNumber: number
}

async function pageResultOf(sent: Reply<BookPage>) {
  const page = await recordOf(sent)
  // Without pagination data the page counts as the last, so a caller loading page after page
  // stops. A missing page is passed on as it is.
  return page && { items: page.books ?? [], isLast: !page.pagination?.hasNextPage }
}

export const getBookTypes = () => listOf($get('/api/Book/GetBookTypes'), 'id')

export const getBooksStatisticsByType = () => listOf($get('/api/Book/GetBooksStatisticsByType'), 'bookTypeId')

export const getAllPublicBooks = () => listOf($get('/api/Book/GetAllPublicBooks'))

export const getPublicBooksByType = (query: PageOfType) => pageResultOf($get('/api/Book/GetPublicBooksByType', query))

export const getUserBookStatistics = () => recordOf($get('/api/Book/GetUserBookStatistics'))

export const getUserAllBooks = () => listOf($get('/api/Book/GetUserAllBooks'))

export const getUserBooksByType = (query: PageOfType) => pageResultOf($get('/api/Book/GetUserBooksByType', query))

/** The server wants a form with one file part, which stays empty. */
export const addPublicBookToMyBookshelf = (publicBookId: string) =>
  $requestUpload({
    url: '/api/Book/AddPublicBookToMyBookshelf',
    formData: { publicBookId },
    fileKey: 'dummy',
    filePath: new Blob([''], { type: 'text/plain' }),
  }).catch((failure) => {
    // The error is shown here and then thrown again, so the caller still sees the failure and must
    // not take the book as added.
    showRequestError(failure)
    throw failure
  })

export const removeUserBook = (id: string) => sendRequest({ url: '/api/Book/:id', params: { id } })

export const uploadBook = (filePath: string, bookTypeId: number, attempt: Attempt) =>
  $requestUpload({ url: '/api/Book/upload', filePath, fileKey: 'uploadFile', formData: { bookTypeId }, attempt })
