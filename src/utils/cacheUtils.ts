import { getStorage, removeStorage, setStorage } from '@/shell/storage'

export const CACHE_KEYS = {
  CACHE_TIME: 'EXPLORE_CACHE_TIME',
  /** In front of "_" and a user code. */
  USER_PROFILE: 'USER_PROFILE_CACHE',
  RECOMMEND_PAGE_STATE: 'RECOMMEND_PAGE_STATE',
  RECOMMEND_HOME_DATA: 'recommend_home_data',
}

const CACHE_EXPIRATION = 24 * 60 * 60_000

/** Keeps what a page shows for its next start. Every save renews the age of all that is kept. */
export function saveCache(key: string, value: unknown) {
  setStorage(key, value)
  setStorage(CACHE_KEYS.CACHE_TIME, Date.now())
}

/** Forgets one entry, or all of them. */
export const clearCache = (key?: string) => (key ? [key] : Object.values(CACHE_KEYS)).forEach(removeStorage)

/** What was kept under a key; nothing once a day has passed without a save. */
export function getCache<Value>(key: string) {
  if (Date.now() - (getStorage<number>(CACHE_KEYS.CACHE_TIME) ?? 0) <= CACHE_EXPIRATION) return getStorage<Value>(key)
  clearCache()
  return undefined
}
