/*
 * Talks to the book endpoints, with the session token on each request, and turns book records into
 * the entries the pages show. The two lists and the adding go through `dataOrLog`, so a failed
 * request ends as an empty list or false, with a log entry. Deleting throws instead, so its caller
 * has to handle the failure.
 */
import { sessionToken } from '@/hybrid/bridge/page'
import type { BookRecord } from '@contract/books'
import { getApiUrl } from './config'

const send = async (path: string, init?: RequestInit) =>
  fetch(getApiUrl(path), { ...init, headers: { Authorization: await sessionToken() } })

/** The data of a reply with code 200; any other outcome is logged and yields undefined. */
async function dataOrLog<Data>(sent: Promise<Response>, failureText: string) {
  try {
    const response = await sent
    if (!response.ok) throw new Error(`网络请求失败，状态码: ${response.status}`)
    const { code, message, data } = await response.json()
    // Wrapped in an object, so that a success without data still differs from a failure:
    // `addPublicBookToBookshelf` tests just for the wrapper.
    if (code === 200) return { data: data as Data }
    console.error(failureText, message || '未知错误')
  } catch (error) {
    console.error(failureText, error)
  }
}

async function listBooks(path: string, failureText: string) {
  const books = (await dataOrLog<BookRecord[]>(send(path), failureText))?.data
  return Array.isArray(books) ? books : []
}

/**
 * '/artFile\Books\a.pdf' loses its prefix, gets forward slashes and becomes the API base followed
 * by '/Books/a.pdf'.
 */
const entryOf = (book: BookRecord) => ({
  id: book.id,
  name: book.title,
  totalPages: book.totalPages || 0,
  path: getApiUrl(book.filePath.replace('/artFile', '').replaceAll('\\', '/')),
  lastModified: new Date(book.addedDate).getTime(),
  serverData: book,
})

export async function getUserBookList() {
  const books = await listBooks('/api/Book/GetUserAllBooks', '获取书籍列表失败:')
  return books.map((book) => ({ ...entryOf(book), type: book.filePath.split('.').at(-1), isServerFile: true }))
}

export async function getPublicBookList() {
  const books = await listBooks('/api/Book/GetAllPublicBooks', '获取公共书籍列表失败:')
  return books.map((book) => {
    // `filePath` is taken out so that it is not copied beside `path`; the full record remains in
    // `serverData`.
    const { format, filePath: _, bookTypeName, ...details } = book
    const type = format.replace('.', '')
    return { ...details, ...entryOf(book), type, bookTypeName: bookTypeName || '其他', isPublicBook: true }
  })
}

export async function addPublicBookToBookshelf(publicBookId: string) {
  const body = new FormData()
  body.append('publicBookId', publicBookId)
  // No content type is set here: the browser adds it for form data, together with the boundary the
  // server needs.
  const sent = send('/api/Book/AddPublicBookToMyBookshelf', { method: 'POST', body })
  return Boolean(await dataOrLog(sent, `添加公共书籍(ID:${publicBookId})失败:`))
}

/** The server sends its refusals with status 200, so the reply's code counts too. */
export async function deleteUserBook(bookId: string) {
  const response = await send(`/api/Book/${encodeURIComponent(bookId)}`, { method: 'DELETE' })
  // A body that is not JSON counts as an empty object, so the HTTP status alone decides then.
  const { code = 200, message = response.statusText } = await response.json().catch(() => ({}))
  if (!response.ok || code !== 200) throw new Error(`服务器删除失败: ${response.status} ${message}`)
  return true
}
