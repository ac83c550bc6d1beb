import { randomId } from '@/utils/randomId'
import type { ServerBookmark } from '@contract/bookmarks'
import { MissingBook, Refusal, type ReaderApi } from './api'
import { pageName } from './book'
import { listIn, type Change, type PendingChange, type ReaderBookmark, type StoredMaps } from './storedMaps'

const isSameId = (a: ReaderBookmark['id'], b: ReaderBookmark['id']) => String(a) === String(b)

const newKey = () => `${Date.now()}-${randomId()}`

function toBookmark(
  bookId: string,
  { id, title, note, pageNumber, createTime, requestKey }: ServerBookmark,
): ReaderBookmark {
  const pageIndex = (pageNumber || 1) - 1
  const timestamp = Date.parse(String(createTime).replace(' ', 'T')) || Date.now()
  return { id, title: title || pageName(pageIndex), note, pageIndex, timestamp, bookId, requestKey }
}

/** The server's list as last seen, with the changes that it has not confirmed yet. */
export function bookmarksOf(maps: StoredMaps, bookId: string): ReaderBookmark[] {
  const pending = listIn(maps.read('pending')[bookId])
  const added = pending
    .filter((change) => change.kind === 'addBookmark')
    .map(({ key: id, kind: _, ...bookmark }) => ({ id, ...bookmark, bookId }))
  const confirmed = listIn(maps.read('bookmarks')[bookId]).filter(
    (bookmark) => bookmark && !added.some(({ id }) => id === bookmark.requestKey),
  )
  return [...confirmed, ...added].filter(
    ({ id }) => !pending.some((change) => change.kind === 'removeBookmark' && isSameId(change.id, id)),
  )
}

/**
 * Progress and bookmark changes wait in storage, in order, until the server has confirmed them. A bookmark that it refuses
 * stays on the phone, and is sent again after a removal, which may have made room, and at the next opening.
 */
export function createSync(maps: StoredMaps, api: ReaderApi, onRefused: (reason: string) => void) {
  let lastTask: Promise<unknown> = Promise.resolve()
  const refusedKeys = new Set<string>()

  /** One task at a time, so that a list never predates a confirmed change. */
  const inTurn = <Result>(task: () => Promise<Result>) => (lastTask = lastTask.then(task, task))

  const pendingOf = (bookId: string) => listIn(maps.read('pending')[bookId])

  const updatePending = (bookId: string, change: (list: PendingChange[]) => PendingChange[]) =>
    maps.update('pending', (pending) => {
      const list = change(listIn(pending[bookId]))
      pending[bookId] = list.length ? list : undefined
    })

  const updateCache = (bookId: string, change: (list: ReaderBookmark[]) => ReaderBookmark[]) =>
    maps.update('bookmarks', (bookmarks) => (bookmarks[bookId] = change(listIn(bookmarks[bookId]))))

  /** False when storage refuses the change. Only a book's latest progress waits. */
  function enqueue(bookId: string, change: Change) {
    // Whether the server has it by now shows when it is sent again.
    if (change.kind === 'removeBookmark') refusedKeys.delete(String(change.id))
    return updatePending(bookId, (list) => [
      ...list.filter(({ kind }) => kind !== 'progress' || change.kind !== 'progress'),
      { ...change, key: newKey() },
    ])
  }

  async function send(bookId: string, change: PendingChange) {
    if (change.kind === 'progress') return api.updateReadingProgress(bookId, change.pageIndex)
    if (change.kind === 'removeBookmark') {
      // A bookmark may have been removed under its local id, before the server's was known.
      const id = listIn(maps.read('bookmarks')[bookId]).find((one) => one?.requestKey === change.id)?.id ?? change.id
      await api.deleteBookmarkRemote(id)
      refusedKeys.clear()
      updateCache(bookId, (list) => list.filter((one) => !isSameId(one?.id, id)))
      return
    }
    const { key, pageIndex, title, note } = change
    const fields = { bookId, pageNumber: pageIndex + 1, title, textSelection: '', position: '', note }
    const bookmark = { ...toBookmark(bookId, await api.addBookmarkRemote(fields, key)), requestKey: key }
    updateCache(bookId, (list) => [...list.filter((one) => !isSameId(one?.id, bookmark.id)), bookmark])
    updatePending(bookId, (list) =>
      list.map((one) => (one.kind === 'removeBookmark' && one.id === key ? { ...one, id: bookmark.id } : one)),
    )
  }

  /** Refused progress is given up, a bookmark only with its book. */
  async function trySend(bookId: string, change: PendingChange) {
    try {
      await send(bookId, change)
      return { isDone: true }
    } catch (error) {
      console.warn('同步到服务器失败:', error)
      const refusal = error instanceof Refusal ? error.message : undefined
      return { isDone: error instanceof (change.kind === 'progress' ? Refusal : MissingBook), refusal }
    }
  }

  /** What waits, for all books. Removals come first: they make room for bookmarks that were added before. */
  function waitingChanges() {
    const all = Object.keys(maps.read('pending')).flatMap((bookId) =>
      pendingOf(bookId).map((change) => ({ bookId, ...change })),
    )
    const makesRoom = (change: PendingChange) =>
      change.kind === 'removeBookmark' && !all.some(({ key }) => key === change.id)
    return [...all.filter(makesRoom), ...all.filter((change) => !makesRoom(change))]
  }

  /** Yields why the server refused a bookmark, the first time that it does. */
  async function flushChange(bookId: string, key: string) {
    const pending = pendingOf(bookId)
    const change = pending.find((one) => one.key === key)
    const awaitsAddition = change?.kind === 'removeBookmark' && pending.some((one) => one.key === change.id)
    if (!change || awaitsAddition || refusedKeys.has(key)) return undefined
    const { isDone, refusal } = await trySend(bookId, change)
    const isRemoved = pendingOf(bookId).some((one) => one.kind === 'removeBookmark' && one.id === key)
    if (isDone || (refusal && isRemoved)) updatePending(bookId, (list) => list.filter((one) => one.key !== key))
    else if (refusal) {
      refusedKeys.add(key)
      updatePending(bookId, (list) => list.map((one) => (one.key === key ? { ...one, refusal } : one)))
      if (!change.refusal) return refusal
    }
    return undefined
  }

  return {
    enqueue,

    /** For a change that storage has no room for. */
    sendNow: (bookId: string, change: Change) =>
      inTurn(async () => (await trySend(bookId, { ...change, key: newKey() })).isDone),

    /**
     * Starts the request before it returns, since nothing runs in a closing page. What waits stays in storage, because
     * the reply arrives nowhere.
     */
    sendProgressOnLeaving(bookId: string) {
      const change = pendingOf(bookId).find(({ kind }) => kind === 'progress')
      if (change) void trySend(bookId, change)
    },

    /** Sends what waits, for all books; resolves to whether the server has answered all of it. */
    flush: () =>
      inTurn(async () => {
        let newRefusal: string | undefined
        for (const { bookId, key } of waitingChanges()) newRefusal = (await flushChange(bookId, key)) ?? newRefusal
        if (newRefusal) onRefused(newRefusal)
        return Object.values(maps.read('pending')).every((list) =>
          listIn(list).every(({ key }) => refusedKeys.has(key)),
        )
      }),

    /** A failure leaves the cached list as it is. */
    loadBookmarks: (bookId: string) =>
      inTurn(async () => {
        try {
          const bookmarks = (await api.getBookmarksRemote(bookId)).map((one) => toBookmark(bookId, one))
          updateCache(bookId, () => bookmarks)
        } catch (error) {
          console.warn('远程获取书签失败，回退到本地存储', error)
        }
      }),
  }
}

export type Sync = ReturnType<typeof createSync>
