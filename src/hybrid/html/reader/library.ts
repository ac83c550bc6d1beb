import { LEGACY_BOOK_ID, pageName, type Book } from './book'
import { listIn, type StoredMaps } from './storedMaps'
import { bookmarksOf, type Sync } from './sync'

const DAY = 86_400_000
const DAYS_TO_KEEP = 30

function adoptLegacyAnnotations(maps: StoredMaps, bookId: string) {
  const { [LEGACY_BOOK_ID]: legacy, [bookId]: own } = maps.read('annotations')
  if (!legacy || Object.keys(own ?? {}).length) return
  maps.update('annotations', (map) => Object.assign(map, { [bookId]: legacy, [LEGACY_BOOK_ID]: undefined }))
}

/** The server has never seen these, so they wait like new ones. */
function adoptLegacyBookmarks(maps: StoredMaps, sync: Sync, bookId: string) {
  const legacy = listIn(maps.read('bookmarks')[LEGACY_BOOK_ID]).filter(Boolean)
  if (!legacy.length || bookmarksOf(maps, bookId).length) return
  const areQueued = legacy.every(({ pageIndex = 0, title, timestamp }) =>
    sync.enqueue(bookId, { kind: 'addBookmark', pageIndex, title: title || pageName(pageIndex), note: '', timestamp }),
  )
  if (areQueued) maps.update('bookmarks', (map) => delete map[LEGACY_BOOK_ID])
}

/** Records the opening of a book. A real one without data of its own takes over that of the first version. */
export function setCurrentBook(maps: StoredMaps, sync: Sync, book: Book) {
  maps.update('books', (books) => (books[book.id] = { ...book, createdAt: Date.now(), lastAccessAt: Date.now() }))
  if (book.fileType === 'Demo') return
  adoptLegacyAnnotations(maps, book.id)
  adoptLegacyBookmarks(maps, sync, book.id)
}

/**
 * Forgets the cached bookmarks and the records of books not opened for 30 days; both come back at the next opening.
 * Marks and progress exist on this phone alone, and so do changes that wait for the server.
 */
export function cleanupOldData(maps: StoredMaps, openBook: Book) {
  const cutOff = Date.now() - DAYS_TO_KEEP * DAY
  const pending = maps.read('pending')
  const oldIds = Object.entries(maps.read('books'))
    .filter(([id, info]) => info?.isOnline && id !== openBook.id && !pending[id] && info.lastAccessAt < cutOff)
    .map(([id]) => id)
  for (const name of ['bookmarks', 'books'] as const) maps.update(name, (map) => oldIds.forEach((id) => delete map[id]))
}

export function statisticsText(maps: StoredMaps, book: Book) {
  const annotations = maps.read('annotations')
  const progress = maps.read('progress')[book.id]
  const countAnnotations = (ids: string[]) =>
    ids.flatMap((id) => Object.values(annotations[id] ?? {}).flatMap(listIn)).length
  const countBookmarks = (ids: string[]) => ids.flatMap((id) => bookmarksOf(maps, id)).length
  return `📚 书本管理：
• 总书本数：${Object.keys(maps.read('books')).length}
• 当前书本：${book.title}
• 当前进度：${progress ? `${pageName(progress.currentPage)} (${progress.percentage}%)` : '无'}

✏️ 标注数据：
• 总标注数：${countAnnotations(Object.keys(annotations))}
• 当前书本标注：${countAnnotations([book.id])}

🔖 书签数据：
• 总书签数：${countBookmarks(Object.keys({ ...maps.read('bookmarks'), ...maps.read('pending') }))}
• 当前书本书签：${countBookmarks([book.id])}

💾 存储信息：
• 数据版本：1.0.0
• 自动保存：已启用
• 数据迁移：支持

🛠️ 管理选项：
• 清理过期数据（30天前）
• 导出当前书本数据
• 重置所有数据`
}
