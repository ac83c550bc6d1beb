import type { ReaderProgress } from '@/common/books/readerDatabase'
import type { Book } from './book'

interface ReaderBookInfo extends Book {
  createdAt: number
  lastAccessAt: number
}

export interface ReaderAnnotation {
  id?: number | string
  timestamp?: number
  pageIndex?: number
  bookId?: string
  type?: string
  outerHTML?: string
  /** Records of the first version have these three in place of `outerHTML`. */
  d?: string
  stroke?: string
  strokeWidth?: number
}

export interface ReaderBookmark {
  /** The server's id; until the server has the bookmark, the key of its pending change. */
  id: number | string
  title: string
  /** Missing in lists that earlier versions stored. */
  note?: string
  pageIndex: number
  timestamp: number
  bookId: string
  requestKey?: string | null
  /** Why the server doesn't take it. */
  refusal?: string
}

export type Change =
  | { kind: 'progress'; pageIndex: number }
  | { kind: 'addBookmark'; pageIndex: number; title: string; note: string; timestamp: number }
  | { kind: 'removeBookmark'; id: ReaderBookmark['id'] }

export type PendingChange = Change & { key: string; refusal?: string }

/** What each map holds for one book. */
interface Entries {
  books: ReaderBookInfo
  annotations: Record<number, ReaderAnnotation[]>
  /** The server's list as last seen. */
  bookmarks: ReaderBookmark[]
  progress: ReaderProgress
  pending: PendingChange[]
}

type MapName = keyof Entries
type StoredMap<Name extends MapName> = Record<string, Entries[Name] | undefined>

const MAP_NAMES: MapName[] = ['books', 'annotations', 'bookmarks', 'progress', 'pending']

export const listIn = <Item>(value: Item[] | undefined) => (Array.isArray(value) ? value : [])

function parseMap(text: string | null): object | undefined {
  try {
    const value: unknown = JSON.parse(text || '{}')
    return value && typeof value === 'object' && !Array.isArray(value) ? value : undefined
  } catch {
    return undefined
  }
}

/** One user's maps from book id to data, each under a key of local storage. */
export function openStoredMaps(userCode: string) {
  const sharedKeyOf = (name: MapName) => `image-reader-${name}`
  const keyOf = (name: MapName) => (userCode ? `${sharedKeyOf(name)}_${userCode}` : sharedKeyOf(name))

  /** The server's bookmarks must be listed even when storage has no room for them. */
  let unsavedBookmarks: string | undefined
  const textOf = (name: MapName) => (name === 'bookmarks' && unsavedBookmarks) || localStorage.getItem(keyOf(name))

  /** Without a prototype, so that no book id means anything special. */
  const read = <Name extends MapName>(name: Name): StoredMap<Name> =>
    Object.assign(Object.create(null), parseMap(textOf(name)))

  /** Reads, changes and writes a map in one step; false when storage refuses it. */
  function update<Name extends MapName>(name: Name, change: (map: StoredMap<Name>) => unknown) {
    const key = keyOf(name)
    const text = textOf(name)
    const parsed = parseMap(text)
    const map = Object.assign(Object.create(null), parsed)
    change(map)
    try {
      if (!parsed) localStorage.setItem(`${key}-unreadable-${Date.now()}`, text!)
      localStorage.setItem(key, JSON.stringify(map))
      if (name === 'bookmarks') unsavedBookmarks = undefined
      return true
    } catch (error) {
      console.error(`保存数据失败: ${key}`, error)
      if (name === 'bookmarks') unsavedBookmarks = JSON.stringify(map)
      return false
    }
  }

  /** Earlier versions kept one set of maps for everybody; it goes to the first user who has none. */
  function adoptSharedMap(name: MapName) {
    const text = localStorage.getItem(sharedKeyOf(name))
    if (text === null || localStorage.getItem(keyOf(name)) !== null) return
    try {
      localStorage.setItem(keyOf(name), text)
      localStorage.removeItem(sharedKeyOf(name))
    } catch (error) {
      console.error(`保存数据失败: ${keyOf(name)}`, error)
    }
  }

  MAP_NAMES.forEach(adoptSharedMap)
  return { read, update }
}

export type StoredMaps = ReturnType<typeof openStoredMaps>
