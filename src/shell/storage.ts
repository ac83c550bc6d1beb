import { readonly, shallowRef, type Ref } from 'vue'
import { overflowStore } from './overflowStore'

/**
 * Synchronous key-value storage that keeps objects. What web storage has no room for lives in memory and in
 * IndexedDB; the list of those keys has a fixed size in web storage, so that it can be rewritten when that is full.
 */
const LIST_KEY = '~overflow'
const LIST_SIZE = 4096
const large = new Map<string, string>()
const watched = new Map<string, Ref<unknown>>()

const listedKeys = () => JSON.parse(localStorage.getItem(LIST_KEY)?.trim() || '[]') as string[]

const saveList = (keys: string[]) => localStorage.setItem(LIST_KEY, JSON.stringify(keys).padEnd(LIST_SIZE))

function unlist(key: string) {
  if (!large.delete(key)) return
  saveList(listedKeys().filter((one) => one !== key))
  overflowStore.remove(key).catch((error) => console.error('清理大容量存储失败:', error))
}

async function keepLarge(key: string, text: string) {
  large.set(key, text)
  await overflowStore.put(key, text)
  if (large.get(key) !== text) return
  saveList([...new Set([...listedKeys(), key])])
  localStorage.removeItem(key)
}

/** Brings back what had outgrown web storage. The app starts after it, whether it succeeds or not. */
export async function restoreStorage() {
  try {
    if (localStorage.getItem(LIST_KEY) === null) saveList([])
    for (const key of listedKeys()) {
      const text = await overflowStore.get(key)
      if (text !== undefined) large.set(key, text)
    }
  } catch (error) {
    console.error('恢复大容量存储失败:', error)
  }
}

export function getStorage<T>(key: string): T | undefined {
  const text = large.get(key) ?? localStorage.getItem(key)
  if (text === null) return undefined
  try {
    return JSON.parse(text) as T
  } catch {
    return text as T
  }
}

/** A key's value that follows every change, whoever makes it. */
export function storedValue<T>(key: string) {
  const value = watched.get(key) ?? shallowRef(getStorage(key))
  watched.set(key, value)
  return readonly(value) as Readonly<Ref<T | undefined>>
}

function announce(key: string) {
  const value = watched.get(key)
  if (value) value.value = getStorage(key)
}

function write(key: string, text: string) {
  try {
    if (!localStorage.length) saveList([])
    localStorage.setItem(key, text)
  } catch {
    keepLarge(key, text).catch((error) => console.error(`保存 ${key} 失败:`, error))
    return
  }
  unlist(key)
}

export function setStorage(key: string, value: unknown) {
  if (value === undefined) return removeStorage(key)
  write(key, JSON.stringify(value))
  announce(key)
}

export function removeStorage(key: string) {
  localStorage.removeItem(key)
  unlist(key)
  if (!storageKeys().length) localStorage.removeItem(LIST_KEY)
  announce(key)
}

export const storageKeys = () => [
  ...new Set([...Object.keys(localStorage).filter((key) => key !== LIST_KEY), ...large.keys()]),
]

/** Another window of the app has changed a key; the handler gets the stored text, null when it is gone. */
export function onStorageElsewhere(key: string, handler: (text: string | null) => void) {
  const listen = (event: StorageEvent) => event.key === key && handler(event.newValue)
  window.addEventListener('storage', listen)
  return () => window.removeEventListener('storage', listen)
}
