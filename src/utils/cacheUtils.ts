import { getStorage, removeStorage, setStorage } from '@/shell/storage'

export const CACHE_KEYS = {
  CACHE_TIME: 'EXPLORE_CACHE_TIME',
  /** Prefix: the key is followed by "_" and a user code. */
  USER_PROFILE: 'USER_PROFILE_CACHE',
  RECOMMEND_PAGE_STATE: 'RECOMMEND_PAGE_STATE',
  RECOMMEND_HOME_DATA: 'recommend_home_data',
}

const CACHE_EXPIRATION = 24 * 60 * 60_000

/** Caches page data. Every save resets the expiry of all entries. */
export function saveCache(key: string, value: unknown) {
  setStorage(key, value)
  setStorage(CACHE_KEYS.CACHE_TIME, Date.now())
}

/** Removes one entry, or all of them. */
export const clearCache = (key?: string) => (key ? [key] : Object.values(CACHE_KEYS)).forEach(removeStorage)

/** The cached value; undefined once a day has passed since the last save. */
export function getCache<Value>(key: string) {
  if (Date.now() - (getStorage<number>(CACHE_KEYS.CACHE_TIME) ?? 0) <= CACHE_EXPIRATION) return getStorage<Value>(key)
  clearCache()
  return undefined
}
