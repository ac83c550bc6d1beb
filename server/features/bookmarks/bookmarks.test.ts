/*
 * Drives the bookmark and reading routes through a test server, with a student as the owner and a
 * principal as another user. Book 1 has ten pages, which the cases use as their limit. The tables
 * are used directly to fill a list quickly and to read the stored progress.
 */
import { and, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { testServer } from '../../kernel/testServer'
import { PRINCIPAL, STUDENT } from '../account/demoAccounts'
import { bookmarks, readingProgress } from './tables'

test("a bookmark is added once for its key, within the book, and stays its user's", async () => {
  const { send, post, get } = await testServer()
  const add = (pageNumber: number, key: string, bookId = '1') =>
    send(STUDENT, {
      method: 'POST',
      url: '/api/bookmark/add',
      payload: { bookId, pageNumber },
      headers: { 'idempotency-key': key },
    })
  const listOf = async (userCode: string) => (await get('/api/Bookmark/list?bookId=1', userCode)).data

  const { data: bookmark } = await add(3, 'a')
  // The same key returns the first record instead of adding a second.
  expect((await add(3, 'a')).data).toEqual(bookmark)
  expect((await add(11, 'b')).message).toBe('本书只有10页')
  expect(await add(1, 'c', 'unknown')).toMatchObject({ code: 404, message: '未找到书籍' })
  expect(await listOf(PRINCIPAL)).toEqual([])

  // Neither request may remove anything: the first comes from another user, the second has an id
  // that is not all digits.
  await post(`/api/Bookmark/delete/${bookmark.id}`, PRINCIPAL)
  await post(`/api/Bookmark/delete/${bookmark.id}-local`, STUDENT)
  expect(await listOf(STUDENT)).toMatchObject([{ title: '第3页', pageNumber: 3 }])
  await post(`/api/Bookmark/delete/${bookmark.id}`, STUDENT)
  expect(await listOf(STUDENT)).toEqual([])
})

test('a full list takes no further bookmark until one is deleted', async () => {
  const { post } = await testServer()
  const add = async () => (await post('/api/bookmark/add', STUDENT, { bookId: '1', pageNumber: 1 })).data?.id
  const first = await add()
  const columns = {
    userCode: STUDENT,
    bookId: '1',
    pageNumber: 1,
    title: '',
    textSelection: '',
    position: '',
    note: '',
  }
  // With the one just added these make 1000, the limit. They carry no request key, and SQLite lets
  // a unique index hold many nulls.
  db.insert(bookmarks)
    .values(Array.from({ length: 999 }, () => ({ ...columns, createdAt: now() })))
    .run()
  expect(await add()).toBeUndefined()
  await post(`/api/Bookmark/delete/${first}`, STUDENT)
  expect(await add()).toBeGreaterThan(first)
})

test('a book stays completed when its reader turns back', async () => {
  const { post } = await testServer()
  // Page 10 is the last and sets the mark, page 4 moves back without clearing it, and page 11 is
  // refused, so 4 stays.
  for (const currentPage of [10, 4, 11])
    await post('/api/Book/UpdateReadingProgress', PRINCIPAL, { bookId: '1', currentPage })
  const own = and(eq(readingProgress.userCode, PRINCIPAL), eq(readingProgress.bookId, '1'))
  expect(db.select().from(readingProgress).where(own).get()).toMatchObject({ currentPage: 4, isCompleted: true })
})
