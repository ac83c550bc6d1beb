/*
 * Keeps book contents in IndexedDB over one shared connection. `initDatabase` has to finish before
 * a file is saved, loaded or deleted, and again after `deleteDatabase`.
 */
import { deleteDB, type IDBPDatabase } from 'idb'
import { DATABASE_NAME, initDatabase as openDatabase } from '@/common/books/readerDatabase'

const BLOCKED_DELETION_WAIT = 1000

let connection: IDBPDatabase | undefined

function database() {
  if (!connection) throw new Error('数据库未初始化')
  return connection
}

export async function initDatabase() {
  connection ??= await openDatabase()
}

export async function saveFileToIndexedDB(id: string, content: string) {
  await database().put('fileContents', { id, content, timestamp: Date.now() })
}

export const loadFileFromIndexedDB = async (id: string): Promise<string | null> =>
  (await database().get('fileContents', id))?.content ?? null

export const deleteFileFromIndexedDB = async (id: string) => database().delete('fileContents', id)

export function deleteDatabase() {
  // Closed first, since this page's own open connection would block the deletion.
  connection?.close()
  connection = undefined
  return new Promise<void>((resolve, reject) => {
    function blocked() {
      console.warn('数据库删除被阻塞，可能有其他连接正在使用')
      // Stops waiting after a second; the deletion goes ahead once the other connections close.
      setTimeout(resolve, BLOCKED_DELETION_WAIT)
    }
    deleteDB(DATABASE_NAME, { blocked }).then(resolve, reject)
  })
}
