/*
 * Pins down the edge cases of the book pages' helpers: addresses, query strings, retries, upload
 * types and sizes. The address and query tests first set the page's own query with `replaceState`,
 * because the helpers read it from `location`.
 */
import { expect, it } from 'vitest'
import { getQueryParam, retry, setQueryParam } from './common'
import { formatFileSize, handleFileUpload, validateFileIntegrity } from './fileHandler'
import { getNavigationUrl } from './navigation'

it.each([
  ['reader', { fileId: 12, fileName: '乐理' }, 'reader.html?statusBarHeight=44&fileId=12&fileName=%E4%B9%90%E7%90%86'],
  ['books-list', { categoryName: '全' }, 'books-list.html?statusBarHeight=44&categoryName=%25E5%2585%25A8'],
  ['reader', { isPublic: false, Authorization: 'secret' }, 'reader.html?statusBarHeight=44'],
  ['shelf', { page: 2, search: '' }, 'my-books.html?statusBarHeight=44&page=2'],
  ['//elsewhere/x', { page: 2 }, '%2F%2Felsewhere%2Fx.html'],
])('builds the address of %s with %j', (target, params, address) => {
  // The height is carried into known targets, the token into none. The category name is escaped
  // twice, so its '%' signs appear as '%25'. The unknown target keeps neither query nor slashes.
  history.replaceState(null, '', '?statusBarHeight=44&Authorization=secret')
  expect(getNavigationUrl(target, params)).toBe(address)
})

it('reads the first of two equal keys, and writes the last', () => {
  history.replaceState(null, '', '?a=1&a=2&b=x+y&c=3#top')
  expect([getQueryParam('a'), getQueryParam('b')]).toEqual(['1', 'x y'])
  setQueryParam('c', '')
  // Rewriting keeps one value per key, drops `c` because it is empty, and leaves the hash alone.
  expect(location.search + location.hash).toBe('?a=2&b=x%2By#top')
})

it('retries three times and throws the last error', async () => {
  let attempts = 0
  // Three retries follow the first attempt, which makes four calls.
  await expect(retry(() => Promise.reject(new Error(`attempt ${++attempts}`)), 3, 0)).rejects.toThrow('attempt 4')
})

it('knows an EPUB by its name, a PDF only by its type and content', async () => {
  expect(await handleFileUpload(new File(['x'], 'a.EPUB'))).toMatchObject({ type: 'epub', name: 'a.EPUB' })
  await expect(handleFileUpload(new File(['x'], 'a.pdf'))).rejects.toThrow('不支持的文件类型')
  const isSound = (content: string) => validateFileIntegrity(new File([content], 'a', { type: 'application/pdf' }))
  // The empty PDF fails because its first four bytes are not '%PDF'.
  expect(await Promise.all(['%PDF-1.7', '<html>', ''].map(isSound))).toEqual([true, false, false])
})

it('writes sizes in their unit', () => {
  expect([0, 1023, 1536, 1048576].map(formatFileSize)).toEqual(['0 Bytes', '1023 Bytes', '1.5 KB', '1 MB'])
})
