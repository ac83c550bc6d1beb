/*
 * Runs the storage module against a small fake localStorage and a map in place of IndexedDB. Both
 * outlive a simulated restart, so a value read afterwards must have come from one of them and not
 * from the module's memory.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { eventually } from '../../tests/eventually'

/**
 * Vitest lifts `vi.mock` above the imports, so the map its factory uses has to be lifted too.
 */
const disk = vi.hoisted(() => new Map<string, string>())
vi.mock('./overflowStore', () => ({
  overflowStore: {
    get: async (key: string) => disk.get(key),
    put: async (key: string, text: string) => disk.set(key, text),
    remove: async (key: string) => disk.delete(key),
  },
}))

const ROOM = 6000

/** A localStorage with a small quota that throws when full. */
function limitRoom() {
  const values = new Map<string, string>()
  const used = () => [...values.values()].reduce((sum, text) => sum + text.length, 0)
  const storage = {
    getItem: (key: string) => values.get(key) ?? null,
    setItem(key: string, text: string) {
      // The old value's length is taken off first, so the padded 4096-character key list can be
      // rewritten in place even when storage is full.
      if (used() - (values.get(key)?.length ?? 0) + text.length > ROOM)
        throw new DOMException('full', 'QuotaExceededError')
      values.set(key, text)
    },
    removeItem: (key: string) => values.delete(key),
  }
  vi.stubGlobal(
    'localStorage',
    new Proxy(storage, {
      // `Object.keys` on the proxy lists stored keys instead of methods; it skips keys without an
      // enumerable descriptor.
      ownKeys: () => [...values.keys()],
      getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true }),
    }),
  )
}

/** Re-imports the module, as after an app restart. */
async function restart() {
  vi.resetModules()
  const storage = await import('./storage')
  await storage.restoreStorage()
  return storage
}

beforeEach(() => {
  disk.clear()
  limitRoom()
})

test('a value over the localStorage quota is kept, survives a restart and can shrink back', async () => {
  const storage = await restart()
  storage.setStorage('history', ['short'])
  storage.setStorage('other', { a: 1 })
  // As JSON this is 7091 characters, over the 6000 allowed even with nothing else stored.
  const long = Array.from({ length: 900 }, (_, index) => `消息${index}`)
  storage.setStorage('history', long)
  expect(storage.getStorage('history')).toEqual(long)
  await eventually(() => expect(disk.has('history')).toBe(true))

  const next = await restart()
  expect(next.getStorage('history')).toEqual(long)
  expect(next.getStorage('other')).toEqual({ a: 1 })
  expect(next.storageKeys().sort()).toEqual(['history', 'other'])

  next.setStorage('history', ['short again'])
  expect((await restart()).getStorage('history')).toEqual(['short again'])
  next.removeStorage('history')
  expect((await restart()).getStorage('history')).toBeUndefined()
})
