/** A small key-value table in IndexedDB, for what web storage has no room for. */
const TABLE = 'values'

let opened: Promise<IDBDatabase> | undefined

const answerOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

function database() {
  const request = indexedDB.open('tolvar-overflow')
  request.onupgradeneeded = () => request.result.createObjectStore(TABLE)
  return answerOf(request)
}

async function table(mode: IDBTransactionMode) {
  opened ??= database()
  return (await opened).transaction(TABLE, mode).objectStore(TABLE)
}

export const overflowStore = {
  get: async (key: string) => answerOf<string | undefined>((await table('readonly')).get(key)),
  put: async (key: string, text: string) => answerOf((await table('readwrite')).put(text, key)),
  remove: async (key: string) => answerOf((await table('readwrite')).delete(key)),
}
