/*
 * Tests the library and uploaded books from request to drawn page, through a test server that is
 * set up anew before each case. The library half checks shelves, paging and layout. The upload
 * half builds small files in memory, sends them through upload and reads the resulting SVG through
 * fetchPage, then checks refusals, ownership and removal. Counts of uploads are compared with the
 * number before the case.
 */
import { createCanvas } from '@napi-rs/canvas'
import { strToU8, zipSync } from 'fflate'
import { beforeEach, describe, expect, it } from 'vitest'
import type { BookRecord } from '@contract/books'
import { db } from '../../kernel/database'
import { uploads } from '../../kernel/tables'
import { testServer } from '../../kernel/testServer'
import { STUDENT, TEACHER } from '../account/demoAccounts'
import { pdfWithoutFont, slowPdf } from '../uploads/craftedFiles.fixture'
import { openEpub } from './conversion/epub'
import { catalogue, drawLibraryPage } from './library/catalogue'
import { PAGE_HEIGHT } from './pages/page'

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => {
  server = await testServer()
})

const read = async (name: string, userCode = STUDENT) => (await server.get(`/api/Book/${name}`, userCode)).data
const fetchPage = (id: string, page: number | string) => server.app.inject(`/artFile/Books/${id}/${page}.svg`)

function upload(name: string, content: string | Uint8Array, user = STUDENT) {
  const payload = new FormData()
  payload.set('bookTypeId', '3')
  payload.set('uploadFile', new File([Buffer.from(content)], name))
  return server.send(user, { method: 'POST', url: '/api/Book/upload', payload })
}

describe('the library', () => {
  it('pages the books of a type', async () => {
    // Type 1 has 26 books, so a page of 20 leaves 6 for the second.
    const pages = await Promise.all([1, 2].map((page) => read(`GetPublicBooksByType?bookTypeId=1&pageNumber=${page}`)))
    expect(pages.map(({ books, pagination }) => [books.length, pagination.hasNextPage])).toEqual([
      [20, true],
      [6, false],
    ])
  })

  it('sets every page within the paper', () => {
    for (const { id, pages } of catalogue)
      for (let page = 1; page <= Math.min(pages.length + 1, 12); page++) {
        const svg = drawLibraryPage(id, page)!
        // Takes the tops of whatever starts at the left margin, 80 from the edge; each must leave
        // as much free at the foot.
        const tops = [...svg.matchAll(/ x="80" y="(\d+)/g)].map(([, top]) => Number(top))
        expect(/NaN|undefined/.test(svg), `${id}/${page}`).toBe(false)
        expect(Math.max(...tops), `${id}/${page}`).toBeLessThan(PAGE_HEIGHT - 80)
      }
  })

  it('has no page outside a book', async () => {
    // Book 1 has ten pages, counted from 1; 1x shows that a number with a tail is not read as 1.
    const replies = await Promise.all([10, 11, 0, '1x'].map((page) => fetchPage('1', page)))
    expect(replies.map(({ statusCode }) => statusCode)).toEqual([200, 404, 404, 404])
  })

  it('adds a book to one shelf, once, and removing it leaves it in the library', async () => {
    const add = () => server.post('/api/Book/AddPublicBookToMyBookshelf', STUDENT, { publicBookId: '2' })
    expect([(await add()).code, (await add()).code]).toEqual([200, 200])
    // Six are the five books on the shelf at the start and one new: adding it twice counted once.
    expect(await read('GetUserBookStatistics')).toEqual({ totalBooks: 6, publicBooks: 6, completedBooks: 1 })
    // For a library book this route only clears the student's shelf; the teacher's still has it
    // below.
    await server.post('/api/Book/2', STUDENT)
    expect(await read('GetUserAllBooks')).toHaveLength(5)
    expect((await read('GetUserAllBooks', TEACHER))[0].id).toBe('2')
  })
})

describe('an upload', { timeout: 90_000 }, () => {
  // Builds an EPUB whose reading order is b before a, the reverse of its item list, and whose link
  // to "a 1" is percent-encoded. A chapter left out of the argument is simply missing from the
  // archive.
  const epubOf = (chapters: Record<string, string>) =>
    zipSync({
      'META-INF/container.xml': strToU8('<container><rootfile full-path="book/content.opf"/></container>'),
      'book/content.opf': strToU8(
        '<package><item id="a" href="a%201.xhtml"/><item id="b" href="b.xhtml"/><itemref idref="b"/><itemref idref="a"/></package>',
      ),
      'book/art/score.png': createCanvas(1480, 400).toBuffer('image/png'),
      ...Object.fromEntries(
        Object.entries(chapters).map(([name, body]) => [`book/${name}.xhtml`, strToU8(`<html>${body}</html>`)]),
      ),
    })
  const epub = epubOf({
    'a 1': '<body><p>第二章<img src="./art/score.png"/><img src="lost.png"/>完</p></body>',
    b: '<head><title/></head><body><h1>第一章</h1><script>x()</script></body>',
  })

  // The score is 1480 wide and the text 740, so it shrinks by half to 740 by 200. 第一章 comes first
  // because b leads the reading order.
  it.each([
    ['markup.txt', '<script>&\u0001', />&lt;script&gt;&amp;</],
    ['gbk.txt', new Uint8Array([0xc0, 0xd6, 0xc0, 0xed]), />乐理</],
    [
      'book.epub',
      epub,
      /font-size="42" font-weight="700">第一章<\/text><text[^>]*font-size="32" >第二章<\/text><image [^>]*width="740" height="200"[^>]*><text[^>]*>完</,
    ],
    ['photo.png', createCanvas(30, 40).toBuffer('image/png'), /data:image\/jpeg/],
  ])('%s shows its own content', async (name, content, shown) => {
    const { data } = await upload(name, content)
    expect((await fetchPage(data.id, 1)).body).toMatch(shown)
  })

  it('sets the parts of an EPUB on lines of their own, and keeps the lines of verses', async () => {
    const body = `<section>引子<p>正文</p></section><dl><dt>音</dt>
      <dd>乐音</dd></dl><figure><img src="art/score.png"/><figcaption>谱例</figcaption></figure>完
      <table><tr><th>音名</th> <th><p>唱名</p></th></tr>
        <tr><td>C</td><td>do<br/>哆</td><td>1</td></tr></table><pre>
床前  明月光，
  疑是 &amp; 地上霜。

举头</pre>望`
    const book = epubOf({ b: `<body>${body}</body>` })
    const { data } = await upload('book.epub', book)
    // Only text of size 32 counts, which leaves out headings, set at 42.
    const linesOf = (page: string) => [...page.matchAll(/font-size="32" >(.*?)</g)].map(([, line]) => line)
    // The cell with do and 哆 has two lines, so 哆 and the next cell each start a new line. Double
    // spaces in verses become no-break spaces, and an empty verse line holds a zero-width space.
    expect(linesOf((await fetchPage(data.id, 1)).body)).toEqual([
      ...['引子', '正文', '音', '乐音', '谱例', '完', '音名\u3000唱名', 'C\u3000do', '哆', '1'],
      ...['床前\u00a0\u00a0明月光，', '\u00a0\u00a0疑是 &amp; 地上霜。', '\u200b', '举头', '望'],
    ])

    // Layout 1 does not end a line at a section or at the start of a paragraph, so the two texts
    // run together.
    const earlierPage = await openEpub(Buffer.from(book), 1).draw(1)
    expect(linesOf(earlierPage)[0], 'a book that was uploaded earlier keeps its lines').toBe('引子正文')
  })

  it('shows the characters of fonts that a PDF only names', async () => {
    const pageWith = async (text: string) => {
      const { data } = await upload(`${text}.pdf`, pdfWithoutFont(text))
      return (await fetchPage(data.id, 1)).body
    }
    const pages = await Promise.all(['乐', '樂', '①', 'A', '\0'].map(pageWith))
    // Characters drawn as the same empty box would give equal pages and make the set smaller.
    expect(new Set(pages).size).toBe(pages.length)
  })

  it.each([
    ['empty.txt', '', '文件是空的'],
    ['broken.pdf', '%PDF-1.7 and no more', '文件已损坏'],
    ['program.exe', 'MZ....', '不支持的文件类型'],
  ])('%s is refused and leaves nothing', async (name, content, reason) => {
    const kept = await db.$count(uploads)
    expect(await upload(name, content)).toMatchObject({ code: 202, message: expect.stringContaining(reason) })
    expect([await db.$count(uploads), (await read('GetUserAllBooks')).length]).toEqual([kept, 5])
  })

  it("that takes for ever holds up its owner's other books only", async () => {
    // Three slow files are as many as the converter processes, so running together they would
    // leave none for the teacher.
    const slow = ['a.pdf', 'b.pdf', 'c.pdf'].map((name) => upload(name, slowPdf()))
    const first = await Promise.race([...slow, upload('notes.txt', '乐理', TEACHER)])
    expect(first.data).toMatchObject({ title: 'notes' })
  })

  it("is its owner's alone, keeps a page once, and is deleted with its pages", async () => {
    const kept = await db.$count(uploads)
    const lines = Array.from({ length: 30 }, (_, line) => `第${line + 1}行`)
    const book: BookRecord = (await upload('我的笔记.txt', lines.join('\n'))).data
    expect(book).toMatchObject({ title: '我的笔记', totalPages: 2, format: '.txt' })

    // Page 2 is requested twice at once, which must not store it twice.
    for (const { body } of await Promise.all([2, 2].map((page) => fetchPage(book.id, page))))
      expect(body).toContain('第21行')
    expect(await db.$count(uploads)).toBe(kept + 3)

    const add = await server.post('/api/Book/AddPublicBookToMyBookshelf', TEACHER, { publicBookId: book.id })
    // Another user can neither shelve the book nor delete it.
    expect([add.code, (await server.post(`/api/Book/${book.id}`, TEACHER)).code]).toEqual([202, 202])
    expect(JSON.stringify(await read('GetAllPublicBooks'))).not.toContain(book.id)

    await server.post('/api/bookmark/add', STUDENT, { bookId: book.id, pageNumber: 2 })
    expect((await server.get('/api/Bookmark/list', STUDENT)).data).toHaveLength(1)
    // The same route that takes a library book off a shelf deletes an upload for its owner, and
    // its bookmarks go with it.
    await server.post(`/api/Book/${book.id}`, STUDENT)
    expect((await server.get('/api/Bookmark/list', STUDENT)).data).toEqual([])
    expect([await db.$count(uploads), (await fetchPage(book.id, 1)).statusCode]).toEqual([kept, 404])
  })
})
