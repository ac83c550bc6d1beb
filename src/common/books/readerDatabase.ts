import { openDB, type IDBPDatabase } from 'idb'

export interface ReaderProgress {
  currentPage: number
  totalPages: number
  percentage: number
  lastReadAt: number
}

export const DATABASE_NAME = 'documentReaderDB'
const VERSION = 5
/** An opening that queues behind another window's blocked one gets no event at all. */
const OPEN_TIMEOUT = 3000

const STORES = {
  fileContents: { keyPath: 'id', autoIncrement: false, indexes: ['id'] },
  readingProgress: { keyPath: 'fileId', autoIncrement: false, indexes: ['fileId', 'fileType', 'timestamp'] },
  bookmarks: { keyPath: 'id', autoIncrement: true, indexes: ['fileId'] },
}

function upgrade(database: IDBPDatabase) {
  for (const [name, { indexes, ...options }] of Object.entries(STORES)) {
    if (database.objectStoreNames.contains(name)) continue
    const store = database.createObjectStore(name, options)
    for (const index of indexes) store.createIndex(index, index, { unique: index === options.keyPath })
  }
}

/** Rejects when another window blocks the opening, and closes when another one needs a new version. */
export const initDatabase = () =>
  new Promise<IDBPDatabase>((resolve, reject) => {
    const blocked = () => reject(new Error('数据库被其他连接占用'))
    const opening = openDB(DATABASE_NAME, VERSION, {
      upgrade,
      blocked,
      blocking: (_current, _next, event) => (event.target as IDBDatabase).close(),
    })
    opening.then(resolve, reject)
    setTimeout(blocked, OPEN_TIMEOUT)
  })

export const saveReadingProgress = (database: IDBPDatabase, fileId: string, progress: ReaderProgress) =>
  database.put('readingProgress', { fileId, fileType: 'IMAGE', progress, timestamp: Date.now() })

/** Earlier versions nested the progress one level deeper, or stored something else in its place. */
export async function loadReadingProgress(database: IDBPDatabase, fileId: string): Promise<ReaderProgress | undefined> {
  const stored = (await database.get('readingProgress', fileId))?.progress
  return [stored, stored?.progress].find((progress) => progress?.currentPage !== undefined)
}
