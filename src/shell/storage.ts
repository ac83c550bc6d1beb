import { readonly, shallowRef, type Ref } from 'vue'
import { overflowStore } from './overflowStore'

/**
 * Synchronous JSON storage on localStorage. Values over the quota are kept in memory and IndexedDB. The list of their
 * keys is padded to a fixed size, so that it can be rewritten even when localStorage is full.
 */
const LIST_KEY = '~overflow'
const LIST_SIZE = 4096
const overflow = new Map<string, string>()
const watched = new Map<string, Ref<unknown>>()

let prefix = ''
let area = () => localStorage

/** Gives a local web page values of its own, which end with its tab: it shares them neither with the app nor with other tabs. */
export function separateStorage(ownPrefix: string) {
  prefix = ownPrefix
  area = () => sessionStorage
}

const allKeys = () => [...new Set([...Object.keys(area()).filter((key) => key !== LIST_KEY), ...overflow.keys()])]

const listedKeys = () => JSON.parse(area().getItem(LIST_KEY)?.trim() || '[]') as string[]

const saveList = (keys: string[]) => area().setItem(LIST_KEY, JSON.stringify(keys).padEnd(LIST_SIZE))

function removeOverflow(key: string) {
  if (!overflow.delete(key)) return
  saveList(listedKeys().filter((one) => one !== key))
  overflowStore.remove(key).catch((error) => console.error('清理大容量存储失败:', error))
}

async function saveOverflow(key: string, text: string) {
  overflow.set(key, text)
  await overflowStore.put(key, text)
  if (overflow.get(key) !== text) return
  saveList([...new Set([...listedKeys(), key])])
  area().removeItem(key)
}

/** Loads the overflow values from IndexedDB before the app starts. Never rejects. */
export async function restoreStorage() {
  try {
    if (area().getItem(LIST_KEY) === null) saveList([])
    for (const key of listedKeys()) {
      const text = await overflowStore.get(key)
      if (text !== undefined) overflow.set(key, text)
    }
  } catch (error) {
    console.error('恢复大容量存储失败:', error)
  }
}

export function getStorage<T>(key: string): T | undefined {
  const text = overflow.get(prefix + key) ?? area().getItem(prefix + key)
  if (text === null) return undefined
  try {
    return JSON.parse(text) as T
  } catch {
    return text as T
  }
}

/** A read-only ref that tracks `setStorage` and `removeStorage` for a key. */
export function storedValue<T>(key: string) {
  const value = watched.get(key) ?? shallowRef(getStorage(key))
  watched.set(key, value)
  return readonly(value) as Readonly<Ref<T | undefined>>
}

function updateRef(key: string) {
  const value = watched.get(key)
  if (value) value.value = getStorage(key)
}

function write(key: string, text: string) {
  try {
    if (!area().length) saveList([])
    area().setItem(key, text)
  } catch {
    saveOverflow(key, text).catch((error) => console.error(`保存 ${key} 失败:`, error))
    return
  }
  removeOverflow(key)
}

export function setStorage(key: string, value: unknown) {
  if (value === undefined) return removeStorage(key)
  write(prefix + key, JSON.stringify(value))
  updateRef(key)
}

export function removeStorage(key: string) {
  area().removeItem(prefix + key)
  removeOverflow(prefix + key)
  if (!allKeys().length) area().removeItem(LIST_KEY)
  updateRef(key)
}

export const storageKeys = () => allKeys().flatMap((key) => (key.startsWith(prefix) ? key.slice(prefix.length) : []))

/** Listens for changes to a key from another window; the handler gets the raw text, or null on removal. */
export function onStorageEvent(key: string, handler: (text: string | null) => void) {
  const listen = (event: StorageEvent) => event.key === prefix + key && handler(event.newValue)
  window.addEventListener('storage', listen)
  return () => window.removeEventListener('storage', listen)
}
