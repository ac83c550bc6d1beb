/*
 * Exercises the reader's stored data, its synchronisation with the server and the rebuilding of
 * drawn marks, with an in-memory server in place of the real one. Most sync tests follow one path:
 * a change is enqueued for a book, `flush` tries to send it, and the list the reader would show is
 * then compared with what the server holds. The tests share `maps`, which is opened anew before
 * each one, so a test that prepares stored records must do so before it calls the function under
 * test. `flush` is expected to answer true once nothing is left to send, and false while something
 * still waits.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { loadReadingProgress } from '@/common/books/readerDatabase'
import type { ServerBookmark } from '@contract/bookmarks'
import { createAnnotations } from './annotations'
import { MissingBook, Refusal, type ReaderApi } from './api'
import { bookOf } from './book'
import { DRAWING_TOOLS } from './drawingTools'
import { cleanupOldData, setCurrentBook } from './library'
import { shapeOf, toMarkup } from './markup'
import { createProgress } from './progress'
import { openStoredMaps, type StoredMaps } from './storedMaps'
import { bookmarksOf, createSync } from './sync'

// Vitest hoists this call above the imports, so the modules under test get the mock too.
// `loadReadingProgress` yields undefined until a test gives it a value.
vi.mock('@/common/books/readerDatabase', () => ({ initDatabase: async () => ({}), loadReadingProgress: vi.fn() }))

const book = bookOf({ fileId: '7', totalPages: 10, useNativeNav: true })
/**
 * Dragged up and to the left, so that the corner has to be worked out: the smaller coordinates
 * give 100 and 200, the differences a width of 50 and a height of 30.
 */
const box = DRAWING_TOOLS.rectangle.shape(
  [
    { x: 150, y: 230 },
    { x: 100, y: 200 },
  ],
  { color: '#ff0000', width: 3 },
)
let maps: StoredMaps

beforeEach(() => {
  // Emptied before the maps are opened, so that no record of an earlier test is found.
  localStorage.clear()
  maps = openStoredMaps('100101')
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

/**
 * Builds a server whose behaviour a test changes through `server.state` while the sync object
 * keeps running against it. The bookmarks are plain data, so a test can compare them directly.
 */
function fakeServer() {
  const server = {
    state: 'up' as 'up' | 'down' | 'losingReplies' | 'full' | 'withoutBook',
    bookmarks: [] as ServerBookmark[],
    maxBookmarks: Infinity,
    pages: [] as number[],
  }
  // The order of the checks makes the difference between the states: three of them throw before
  // the request is handled and leave the server unchanged, while `losingReplies` throws after it,
  // so the change is made but the caller sees a failure.
  async function answer<Result>(handle: () => Result) {
    if (server.state === 'down') throw new Error('down')
    if (server.state === 'full') throw new Refusal('full')
    if (server.state === 'withoutBook') throw new MissingBook('gone')
    const result = handle()
    if (server.state === 'losingReplies') throw new Error('lost')
    return result
  }
  const api: ReaderApi = {
    updateReadingProgress: (_, pageIndex) => answer(() => void server.pages.push(pageIndex)),
    getBookmarksRemote: () => answer(() => [...server.bookmarks]),
    addBookmarkRemote: (fields, requestKey) =>
      answer(() => {
        const find = () => server.bookmarks.find((one) => one.requestKey === requestKey)
        // The limit applies to new keys only. A repeated request whose key is already stored gets
        // the stored bookmark back, even at the limit, and adds no second one.
        if (!find() && server.bookmarks.length >= server.maxBookmarks) throw new Refusal('full')
        if (!find()) server.bookmarks.push({ ...fields, requestKey, id: server.bookmarks.length + 1 } as ServerBookmark)
        return find()!
      }),
    deleteBookmarkRemote: (id) =>
      answer(() => {
        server.bookmarks = server.bookmarks.filter((one) => one.id !== id)
        return {}
      }),
  }
  const onRefused = vi.fn()
  return { server, onRefused, sync: createSync(maps, api, onRefused) }
}

describe('waiting changes', () => {
  const addition = { kind: 'addBookmark', pageIndex: 2, title: '第3页', note: '', timestamp: 1 } as const
  const listed = () => bookmarksOf(maps, '7')

  test('a failed list keeps the cache, and a bookmark removed offline does not come back', async () => {
    const { server, sync } = fakeServer()
    sync.enqueue('7', addition)
    await sync.flush()
    server.state = 'down'
    await sync.loadBookmarks('7')
    // Taking the id from the list also proves that the failed load kept the cache, since an empty
    // list would have no first entry.
    sync.enqueue('7', { kind: 'removeBookmark', id: listed()[0]!.id })
    expect(await sync.flush()).toBe(false)
    server.state = 'up'
    // The removal is still waiting here, so the bookmark must stay hidden whatever the server
    // lists.
    await sync.loadBookmarks('7')
    expect(listed()).toEqual([])
    expect(await sync.flush()).toBe(true)
    expect(server.bookmarks).toEqual([])
  })

  test.each(['down', 'losingReplies'] as const)(
    'a bookmark added with the server %s is listed once and can be removed',
    async (state) => {
      const { server, sync } = fakeServer()
      // With `down` the server never stores the bookmark; with `losingReplies` it does, though the
      // client sees an error in both cases. The second case would list the bookmark twice if the
      // waiting addition and the stored one were not recognised as the same.
      server.state = state
      sync.enqueue('7', addition)
      await sync.flush()
      server.state = 'up'
      await sync.loadBookmarks('7')
      expect(listed()).toHaveLength(1)
      sync.enqueue('7', { kind: 'removeBookmark', id: listed()[0]!.id })
      await sync.flush()
      expect([listed(), server.bookmarks]).toEqual([[], []])
    },
  )

  test('a bookmark is given up with its book', async () => {
    const { server, sync } = fakeServer()
    server.state = 'withoutBook'
    sync.enqueue('7', addition)
    // A missing book settles the change for good: flush answers true and the bookmark leaves the
    // list as well.
    expect([await sync.flush(), listed()]).toEqual([true, []])
  })

  test('a refused bookmark stays with the reason, is told once, and goes to the server after a removal', async () => {
    const { server, onRefused, sync } = fakeServer()
    sync.enqueue('7', addition)
    await sync.flush()
    server.state = 'full'
    for (const pageIndex of [3, 4]) sync.enqueue('7', { ...addition, pageIndex })
    // A refusal does not count as waiting, so both rounds answer true. Two refused bookmarks and
    // two rounds must still lead to a single call of `onRefused`.
    for (let times = 0; times < 2; times++) expect(await sync.flush()).toBe(true)
    expect(onRefused.mock.calls).toEqual([['full']])
    expect(listed().map(({ refusal }) => refusal)).toEqual([undefined, 'full', 'full'])

    // This is the refused bookmark of page index 3. Its removal must be settled although the
    // server still refuses every request.
    sync.enqueue('7', { kind: 'removeBookmark', id: listed()[1]!.id })
    expect([await sync.flush(), listed().length]).toEqual([true, 2])

    server.state = 'up'
    // Now the accepted bookmark goes, which gives the refused one another chance: the first flush
    // ends with work left, the second with none.
    sync.enqueue('7', { kind: 'removeBookmark', id: listed()[0]!.id })
    expect([await sync.flush(), await sync.flush()]).toEqual([false, true])
    expect(listed().map(({ pageIndex, refusal }) => [pageIndex, refusal])).toEqual([[4, undefined]])
    // Page index 4 arrives as page number 5, because the server counts from one.
    expect(server.bookmarks).toMatchObject([{ pageNumber: 5 }])
  })

  test('a bookmark that was deleted offline makes room for one that another book got before', async () => {
    const { server, onRefused, sync } = fakeServer()
    sync.enqueue('8', addition)
    await sync.flush()
    // Set after the first bookmark is stored, so the server is exactly full. The addition is
    // enqueued before the removal; sent strictly in that order it would be refused, yet no refusal
    // may be reported.
    server.maxBookmarks = 1
    sync.enqueue('7', addition)
    sync.enqueue('8', { kind: 'removeBookmark', id: bookmarksOf(maps, '8')[0]!.id })
    expect([await sync.flush(), onRefused.mock.calls]).toEqual([true, []])
    expect(server.bookmarks).toMatchObject([{ bookId: '7' }])
  })

  test('with full storage a bookmark goes straight to the server and is listed', async () => {
    const { sync } = fakeServer()
    const setItem = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    // The elements are evaluated from left to right: enqueueing fails because nothing can be
    // written, sending directly succeeds, and only then is the list counted.
    const results = [sync.enqueue('7', addition), await sync.sendNow('7', addition), listed().length]
    // Restored before the assertion, so that a failing test does not leave storage broken for the
    // next ones.
    setItem.mockRestore()
    expect(results).toEqual([false, true, 1])
  })

  test('only the last progress is sent, and only for its user', async () => {
    const { server, sync } = fakeServer()
    for (const pageIndex of [1, 2, 3]) sync.enqueue('7', { kind: 'progress', pageIndex })
    // Maps opened for another user must not show the changes waiting for this one.
    expect(openStoredMaps('100001').read('pending')).toEqual({})
    await sync.flush()
    expect(server.pages).toEqual([3])
  })
})

describe('marks', () => {
  test.each([
    [
      { outerHTML: toMarkup(box) },
      '<rect x="100" y="200" width="50" height="30" fill="none" stroke="#ff0000" stroke-width="3"></rect>',
    ],
    [{ outerHTML: '<rect x="1" onclick="x()" style="a:b" id="c"></rect>' }, '<rect x="1"></rect>'],
    [{ outerHTML: '<g opacity="0"><line x1="1"></line><text>a</text></g>' }, '<g><line x1="1"></line></g>'],
    [{ outerHTML: '<path d="M 5 5 L 5.05 5"></path>' }, '<path d="M 4 5 L 6 5 M 5 4 L 5 6"></path>'],
    [{ d: 'M 1 1 L 9 9', stroke: 'red', strokeWidth: 2 }, expect.stringContaining('fill="none" d="M 1 1 L 9 9"')],
    [{ outerHTML: '<img src="x">' }, undefined],
    [{ outerHTML: ' <rect></rect>' }, undefined],
  ])('the record %j is rebuilt as %s', (record, markup) => {
    // The cases cover what is kept and what is dropped: unknown attributes go, a group loses its
    // own attributes and its text child, and a path that moves only 0.05 becomes a cross. A
    // leading space makes the first node a text node, so that record is rejected whole.
    const shape = shapeOf(record)
    expect(shape && toMarkup(shape)).toEqual(markup)
  })

  test('undo removes one record, and none that was skipped at loading', () => {
    // The second record is one that no tool draws. Undo must pass over it and take the first,
    // though it is not the last in the list.
    const records = [{ outerHTML: toMarkup(box) }, { outerHTML: '<text>3</text>' }]
    maps.update('annotations', (map) => (map['7'] = { 0: records }))
    createAnnotations('7', maps, vi.fn()).undoLastAction(0)
    expect(maps.read('annotations')['7']).toEqual({ 0: [records[1]] })
  })

  test('a mark that storage refuses is reported, and saved with the next one', () => {
    const onFull = vi.fn()
    const annotations = createAnnotations('7', maps, onFull)
    // Only the first write fails. The second addition therefore has to write both marks, which
    // gives the length of 2.
    vi.spyOn(localStorage, 'setItem').mockImplementationOnce(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    annotations.add(0, box)
    expect(onFull).toHaveBeenCalledOnce()
    annotations.add(0, box)
    expect(maps.read('annotations')['7']![0]).toHaveLength(2)
  })

  test('an unreadable map is kept under another key', () => {
    // Cut off in the middle, so it cannot be parsed. The new mark must not cost the user the old
    // text, which has to survive under some key.
    localStorage.setItem('image-reader-annotations_100101', '{"7":')
    createAnnotations('7', maps, vi.fn()).add(0, box)
    expect(Object.values({ ...localStorage })).toContain('{"7":')
  })
})

test('marks of the first version go to a real book, never to the demonstration', () => {
  const legacy = { 0: [{ d: 'M 1 1' }] }
  maps.update('annotations', (map) => (map['default-book'] = legacy))
  // Zero pages make this the demonstration book. It is opened first to show that it leaves the old
  // marks for the real book that follows.
  setCurrentBook(maps, fakeServer().sync, bookOf({ totalPages: 0, useNativeNav: true }))
  setCurrentBook(maps, fakeServer().sync, book)
  // `toEqual` ignores keys whose value is undefined, so the old id may remain as an emptied key.
  expect({ ...maps.read('annotations') }).toEqual({ 7: legacy })
})

// Each of the four books stands for one condition: 29 days is recent enough, a waiting change or a
// missing `isOnline` protects a book at 31 days, and only `old` meets every condition for removal.
// Even `old` keeps its marks and progress.
test('the clean-up removes only what the server has, of books not opened for 30 days', () => {
  const bookmark = { id: 1, title: '', pageIndex: 0, timestamp: 0, bookId: '' }
  const marks = { 0: [{ outerHTML: toMarkup(box) }] }
  const progress = { currentPage: 5, totalPages: 10, percentage: 50, lastReadAt: 1 }
  for (const [id, days, isOnline] of [
    ['recent', 29, true],
    ['old', 31, true],
    ['waiting', 31, true],
    ['offline', 31, undefined],
  ] as const) {
    const lastAccessAt = Date.now() - days * 86_400_000
    maps.update('books', (map) => (map[id] = { ...book, isOnline, createdAt: 0, lastAccessAt }))
    maps.update('annotations', (map) => (map[id] = marks))
    maps.update('progress', (map) => (map[id] = progress))
    maps.update('bookmarks', (map) => (map[id] = [bookmark]))
  }
  maps.update('pending', (map) => (map.waiting = [{ kind: 'removeBookmark', id: 1, key: 'a' }]))
  cleanupOldData(maps, book)
  const kept = ['recent', 'waiting', 'offline']
  expect(Object.keys(maps.read('books'))).toEqual(kept)
  expect(Object.keys(maps.read('bookmarks'))).toEqual(kept)
  expect({ ...maps.read('annotations') }).toMatchObject({ old: marks })
  expect({ ...maps.read('progress') }).toMatchObject({ old: progress })
})

test.each([
  [1, 5],
  [3, 8],
])('the newer progress wins (database at time %i)', async (lastReadAt, page) => {
  const progress = { totalPages: 10, percentage: 0 }
  // The local record has time 2 and page 5. The database offers page 8, which loses at time 1 and
  // wins at time 3.
  maps.update('progress', (map) => (map['7'] = { ...progress, currentPage: 5, lastReadAt: 2 }))
  vi.mocked(loadReadingProgress).mockResolvedValue({ ...progress, currentPage: 8, lastReadAt })
  expect((await createProgress(book, '100101', maps).getProgress())?.currentPage).toBe(page)
})
