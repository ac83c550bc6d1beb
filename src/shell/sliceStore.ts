import { createStore, del, get, keys, promisifyRequest } from 'idb-keyval'

interface Store {
  names: () => Promise<string[]>
  read: (name: string) => Promise<Blob | undefined>
  write: (name: string, content: Blob) => Promise<unknown>
  remove: (name: string) => Promise<unknown>
}

/** On a phone that several people use, a file's name begins with its owner's user code. */
export const ownedName = (owner: string, ...parts: string[]) => [owner, ...parts].join('~')

export const isOwnedBy = (owner: string, name: string) => name.startsWith(ownedName(owner, ''))

let openedFolder: Promise<FileSystemDirectoryHandle> | undefined

async function openFolder() {
  try {
    return await (await navigator.storage.getDirectory()).getDirectoryHandle('recordings', { create: true })
  } catch (error) {
    openedFolder = undefined
    throw error
  }
}

/** Opened once, since a recording has a file for each second. */
const folder = () => (openedFolder ??= openFolder())

const fileSystem: Store = {
  async names() {
    const names = []
    for await (const name of (await folder()).keys()) names.push(name)
    return names
  },
  read: async (name) => (await (await folder()).getFileHandle(name)).getFile(),
  async write(name, content) {
    const stream = await (await (await folder()).getFileHandle(name, { create: true })).createWritable()
    await stream.write(content)
    await stream.close()
  },
  remove: async (name) => (await folder()).removeEntry(name),
}

const table = createStore('tolvar-recordings', 'slices')

const database: Store = {
  names: async () => keys<string>(table),
  read: async (name) => get<Blob>(name, table),
  // Only the request knows why it failed, and only the transaction when the content is on disk.
  write: (name, content) =>
    table('readwrite', (slices) =>
      Promise.all([slices.put(content, name), slices.transaction].map((each) => promisifyRequest(each))),
    ),
  remove: async (name) => del(name, table),
}

const held = new Map<string, Blob>()

const memory: Store = {
  names: async () => [...held.keys()],
  read: async (name) => held.get(name),
  write: async (name, content) => held.set(name, content),
  remove: async (name) => held.delete(name),
}

const disks = [fileSystem, database]
const stores = [...disks, memory]

/** What is not on disk is kept in memory. A private window refuses to write anything. */
export type WriteOutcome = 'onDisk' | 'diskFull' | 'refused'

/** Small files in the origin's private file system, else in IndexedDB, else in memory: a write never fails. */
export const sliceStore = {
  async names() {
    const lists = await Promise.all(stores.map((store) => store.names().catch(() => [])))
    return [...new Set(lists.flat())]
  },

  /** A write that broke off leaves an empty file, which counts as none. */
  async read(name: string) {
    for (const store of stores) {
      const content = await store.read(name).catch(() => undefined)
      if (content?.size) return content
    }
  },

  async write(name: string, content: Blob): Promise<WriteOutcome> {
    let outcome: WriteOutcome = 'refused'
    for (const disk of disks) {
      try {
        await disk.write(name, content)
        return 'onDisk'
      } catch (error) {
        if ((error as Error | null)?.name === 'QuotaExceededError') outcome = 'diskFull'
      }
    }
    await memory.write(name, content)
    return outcome
  },

  isInMemory: (start: string) => [...held.keys()].some((name) => name.startsWith(start)),

  remove: (name: string) => Promise.allSettled(stores.map((store) => store.remove(name))),
}
