/*
 * Checks with a fake clock that all cache entries share one expiry, which every save restarts.
 */
import { expect, test, vi } from 'vitest'
import { getStorage } from '@/shell/storage'
import { CACHE_KEYS, clearCache, getCache, saveCache } from './cacheUtils'

const HOUR = 60 * 60_000

test('a page cache lives for a day after the last save of any', () => {
  vi.useFakeTimers()
  saveCache(CACHE_KEYS.RECOMMEND_HOME_DATA, ['a'])
  vi.advanceTimersByTime(23 * HOUR)
  saveCache('USER_PROFILE_CACHE_7', { nickname: '晓棠' })
  vi.advanceTimersByTime(24 * HOUR)
  // Saved at hour 0, read at hour 47: exactly 24 hours after the second save still counts.
  expect(getCache(CACHE_KEYS.RECOMMEND_HOME_DATA)).toEqual(['a'])
  vi.advanceTimersByTime(1)
  expect(getCache('USER_PROFILE_CACHE_7')).toBeUndefined()
  expect(getStorage(CACHE_KEYS.RECOMMEND_HOME_DATA)).toBeUndefined()

  saveCache(CACHE_KEYS.RECOMMEND_PAGE_STATE, 1)
  // `clearCache()` doesn't know keys with a user code, so the entry outlived the expiry and the
  // new save makes it readable.
  expect(getCache('USER_PROFILE_CACHE_7')).toEqual({ nickname: '晓棠' })
  clearCache(CACHE_KEYS.RECOMMEND_PAGE_STATE)
  expect(getCache(CACHE_KEYS.RECOMMEND_PAGE_STATE)).toBeUndefined()
  expect(getCache('USER_PROFILE_CACHE_7')).toBeDefined()
})
