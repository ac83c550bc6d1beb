import { randomUUID } from 'node:crypto'
import { parse } from 'node:path'
import { and, eq } from 'drizzle-orm'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { notFound, refuse, type ReceivedFile } from '../../kernel/endpoint'
import { defineReader } from '../../kernel/readers/pool'
import { keepFile, uploadAt, withFiles } from '../../kernel/uploads'
import { findBook } from './access'
import { addToShelf } from './shelf'
import { books, renderedPages, type Book } from './tables'

const renderPage = defineReader<typeof import('./conversion/renderPage').default>(
  new URL('conversion/renderPage.ts', import.meta.url),
)

/** Of new books. */
const LAYOUT = 2
const MAX_TITLE_LENGTH = 100
const READABLE_EXTENSIONS = ['pdf', 'epub', 'jpg', 'png', 'webp', 'gif']

/** The content decides; only plain text, which has no signature, is known by its name. */
function formatOf({ extension, filename }: ReceivedFile) {
  if (READABLE_EXTENSIONS.includes(extension)) return `.${extension}`
  const named = parse(filename).ext.toLowerCase()
  if (['.txt', '.epub', '.pdf'].includes(named)) return named
  return refuse('不支持的文件类型，请上传PDF、EPUB、TXT文件或图片', 202)
}

const keptPage = (bookId: string, page: number) =>
  db
    .select()
    .from(renderedPages)
    .where(and(eq(renderedPages.bookId, bookId), eq(renderedPages.page, page)))
    .get()?.address

function keepPage({ id, owner }: Book, page: number, picture: ReceivedFile) {
  const address = keepFile(picture, owner!)
  db.insert(renderedPages).values({ bookId: id, page, address }).run()
  return address
}

/** Renders the first page at once, which shows that the file can be read. */
export async function createBook(owner: string, typeId: number, upload: ReceivedFile) {
  if (!upload.size) refuse('文件是空的，请重新选择', 202)
  const format = formatOf(upload)
  const { svg, totalPages } = await renderPage(owner, { path: upload.path, format, layout: LAYOUT, page: 1 })
  const title = parse(upload.filename).name.trim().slice(0, MAX_TITLE_LENGTH) || '未命名书籍'
  return withFiles(owner, [Buffer.from(svg)], ([cover]) => {
    const source = keepFile(upload, owner)
    const book = db
      .insert(books)
      .values({ id: randomUUID(), title, typeId, totalPages, format, layout: LAYOUT, owner, source, createdAt: now() })
      .returning()
      .get()
    keepPage(book, 1, cover!)
    addToShelf(owner, book.id)
    return book
  })
}

async function renderAndKeep(book: Book, page: number) {
  const { path } = uploadAt(book.source!) ?? notFound()
  const { svg } = await renderPage(book.owner!, { path, format: book.format, layout: book.layout, page })
  return withFiles(
    book.owner!,
    [Buffer.from(svg)],
    // Meanwhile the book may have been removed, or another request may have kept this page.
    ([picture]) => keptPage(book.id, page) ?? keepPage(findBook(book.id) ?? notFound(), page, picture!),
  )
}

/** The file of a page's picture, rendered on the first request. */
export const uploadedPage = async (book: Book, page: number) =>
  uploadAt(keptPage(book.id, page) ?? (await renderAndKeep(book, page))) ?? notFound()
