/*
 * Keeps the reader's bookmark list in step with the stored maps and decides when queued changes go
 * out. A change is stored through `sync`, the list is read again from `maps`, and `flush` sends
 * whatever waits: at once for bookmarks, after a pause for progress, and again after a failure or
 * when the network returns. When the book's `isOnline` is false, nothing is sent and bookmark
 * edits go straight into `maps`.
 */
import { useEventListener, useTimeoutFn } from '@vueuse/core'
import { shallowRef } from 'vue'
import { pageName, type Book } from './book'
import type { Change, ReaderBookmark, StoredMaps } from './storedMaps'
import { bookmarksOf, type Sync } from './sync'

const PROGRESS_DELAY = 1000
const FIRST_RETRY_DELAY = 3000
const LAST_RETRY_DELAY = 60_000

/** The open book's bookmarks, and when waiting changes are sent. The demonstration book stays on the phone. */
export function useSync({ id: bookId, totalPages, isOnline }: Book, maps: StoredMaps, sync: Sync) {
  const bookmarks = shallowRef(bookmarksOf(maps, bookId))
  let retryDelay = FIRST_RETRY_DELAY
  const retry = useTimeoutFn(flush, () => retryDelay, { immediate: false })
  const progressTimer = useTimeoutFn(flush, PROGRESS_DELAY, { immediate: false })

  const showStored = () => (bookmarks.value = bookmarksOf(maps, bookId))

  async function flush() {
    if (!isOnline) return
    // A flush from another cause, such as the `online` event, replaces the waiting retry, so the
    // two do not run one after the other.
    retry.stop()
    const isDone = await sync.flush()
    showStored()
    // The timer reads the delay as it starts, so the doubling below counts from the next failure
    // on: the waits are 3, 6, 12, 24, 48 and then 60 s.
    if (!isDone) retry.start()
    retryDelay = isDone ? FIRST_RETRY_DELAY : Math.min(retryDelay * 2, LAST_RETRY_DELAY)
  }

  async function updateBookmarkList() {
    if (!isOnline) return
    await Promise.all([flush(), sync.loadBookmarks(bookId)])
    showStored()
  }

  /** Resolves to false only when neither storage nor the server took the change. */
  async function save(change: Change) {
    const isSaved = sync.enqueue(bookId, change) || (await sync.sendNow(bookId, change))
    showStored()
    // Not awaited: the caller learns that the change is kept without waiting for the queue to be
    // sent.
    void flush()
    return isSaved
  }

  function saveLocally(list: ReaderBookmark[]) {
    maps.update('bookmarks', (map) => (map[bookId] = list))
    showStored()
    return true
  }

  async function addBookmark(pageIndex: number, note: string) {
    const bookmark = { pageIndex, title: pageName(pageIndex), timestamp: Date.now() }
    if (isOnline) return save({ kind: 'addBookmark', ...bookmark, note })
    // Without a server to assign an id, the timestamp serves as one, and `removeBookmark` finds
    // the entry by it.
    return saveLocally([...bookmarks.value, { id: bookmark.timestamp, ...bookmark, note, bookId }])
  }

  const removeBookmark = async (id: ReaderBookmark['id']) =>
    isOnline ? save({ kind: 'removeBookmark', id }) : saveLocally(bookmarks.value.filter((one) => one.id !== id))

  /** The last page does not wait: the shelf counts the finished book as soon as the reader closes. */
  function sendProgress(pageIndex: number) {
    if (!isOnline || !sync.enqueue(bookId, { kind: 'progress', pageIndex })) return
    if (pageIndex === totalPages - 1) void flush()
    else progressTimer.start()
  }

  useEventListener('online', flush)
  useEventListener('pagehide', () => sync.sendProgressOnLeaving(bookId))
  void updateBookmarkList()

  return { bookmarks, updateBookmarkList, addBookmark, removeBookmark, sendProgress }
}
