import { clamp } from '@vueuse/core'
import {
  initDatabase,
  loadReadingProgress,
  saveReadingProgress,
  type ReaderProgress,
} from '@/common/books/readerDatabase'
import type { Book } from './book'
import type { StoredMaps } from './storedMaps'

/** The share of the pages before this one. */
const percentageOf = (pageIndex: number, totalPages: number) => Math.round((pageIndex / totalPages) * 100)

/** Keeps a book's progress both in the database and in local storage; either may fail. */
export function createProgress({ id, totalPages }: Book, userCode: string, maps: StoredMaps) {
  const fileId = userCode ? `${userCode}/${id}` : id
  const database = initDatabase()
  database.catch((error) => console.error('数据库打开失败:', error))

  function saveProgress(currentPage: number) {
    const percentage = percentageOf(currentPage, totalPages)
    const progress = { currentPage, totalPages, percentage, lastReadAt: Date.now() }
    maps.update('progress', (map) => (map[id] = progress))
    database
      .then((open) => saveReadingProgress(open, fileId, progress))
      .catch((error) => console.warn('保存阅读进度失败:', error))
  }

  /** The newer of the two copies, as they are at the time of the call. */
  async function getProgress(): Promise<ReaderProgress | undefined> {
    const local = maps.read('progress')[id]
    const stored = await database.then((open) => loadReadingProgress(open, fileId)).catch(() => undefined)
    if (local?.currentPage === undefined) return stored
    return stored && (stored.lastReadAt ?? 0) > (local.lastReadAt ?? 0) ? stored : local
  }

  return { saveProgress, getProgress }
}

/** Where to offer to go on reading; nowhere when that is the first page. */
export function resumePoint(progress: ReaderProgress | undefined, totalPages: number) {
  const pageIndex = clamp(Math.trunc(Number(progress?.currentPage)) || 0, 0, totalPages - 1)
  if (!progress || pageIndex === 0) return undefined
  const percentage = typeof progress.percentage === 'number' ? progress.percentage : percentageOf(pageIndex, totalPages)
  return { pageIndex, percentage }
}
