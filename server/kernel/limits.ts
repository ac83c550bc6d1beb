import { HOUR, MINUTE, now, SECOND } from './clock'
import { refuse } from './endpoint'
import { onReset } from './reset'

const MAX_KEYS = 20_000

/** What one key, such as an account or an address, has used of a limit. */
export interface Counter {
  /** Milliseconds until the key may act again; 0 when it may now. */
  wait: () => number
  add: () => void
  subtract: () => void
  clear: () => void
}

/**
 * Allows each key `times` within `period` of its first; yields the counter of a key. Counters live in memory,
 * where a refusal doesn't roll them back.
 */
export function defineLimit(times: number, period: number) {
  const windows = new Map<string, { used: number; endsAt: number }>()
  onReset(() => windows.clear())

  function windowOf(key: string) {
    const window = windows.get(key)
    return window && window.endsAt > now() ? window : undefined
  }

  /** The map is in the order of expiry, so the oldest make room. */
  function openWindow(key: string) {
    windows.delete(key)
    for (const [oldest, { endsAt }] of windows) {
      if (endsAt > now() && windows.size < MAX_KEYS) break
      windows.delete(oldest)
    }
    const window = { used: 0, endsAt: now() + period }
    windows.set(key, window)
    return window
  }

  return (key: string): Counter => ({
    wait() {
      const window = windowOf(key)
      return window && window.used >= times ? window.endsAt - now() : 0
    },
    add: () => void (windowOf(key) ?? openWindow(key)).used++,
    subtract() {
      const window = windowOf(key)
      if (window?.used) window.used--
    },
    clear: () => void windows.delete(key),
  })
}

const units = [
  [HOUR, '小时'],
  [MINUTE, '分钟'],
] as const

/** Refuses, with the reason and how long to wait, when one of the counters is at its limit. */
export function checkLimits(counters: Counter[], reason: string) {
  const wait = Math.max(...counters.map((counter) => counter.wait()))
  if (wait <= 0) return
  const [unit, name] = units.find(([length]) => wait > length) ?? [SECOND, '秒']
  refuse(`${reason}，请${Math.ceil(wait / unit)}${name}后再试`)
}

/** Counts one use, or refuses it without counting. */
export function spendLimits(counters: Counter[], reason = '操作过于频繁') {
  checkLimits(counters, reason)
  for (const counter of counters) counter.add()
}
