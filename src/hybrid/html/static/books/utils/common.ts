/*
 * Gathers small browser helpers for the book pages: messages, call limiting, copying, device
 * checks, JSON, retries, text, query and clipboard. They are independent of each other apart from
 * a few shared steps: the JSON helpers use `orDefault`, and `copyToClipboard` falls back to
 * `copyBySelection`. The timers and last-run times of `debounce` and `throttle` belong to the
 * function returned, so a wrapper has to be created once and reused.
 */
import { dayjs } from '@/utils/timeUtils'
import { wait } from '@/utils/wait'
import { writeQuery } from './query'

export { isEmail as validateEmail } from '@/utils/contact'
export { isMobile as validatePhone } from '@contract/phoneNumbers'
export { wait as sleep }

export const formatDate = (timestamp: number) => dayjs(timestamp).format('YYYY-MM-DD HH:mm')

export function showLoading(message = '正在加载...') {
  const element = document.getElementById('loading')
  if (!element) return
  element.textContent = message
  element.style.display = 'block'
}

export const hideLoading = () => document.getElementById('loading')?.style.setProperty('display', 'none')

export function showError(message: string) {
  console.error('错误:', message)
  alert(message)
}

export const showSuccess = (message: string) => alert(message)

export function debounce<Args extends unknown[]>(func: (...args: Args) => unknown, delay: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args: Args) => {
    // Each call cancels the one before it, so `func` runs once, with the last arguments, after
    // `delay` ms of quiet.
    clearTimeout(timer)
    timer = setTimeout(() => func(...args), delay)
  }
}

/** Calls within `limit` ms of the last run are dropped. */
export function throttle<Args extends unknown[]>(func: (...args: Args) => unknown, limit: number) {
  // Lets the first call run at once, however soon after page load it comes.
  let lastRun = -Infinity
  return function (this: unknown, ...args: Args) {
    if (performance.now() - lastRun < limit) return
    // Set before the call, so the limit also holds when `func` throws or calls the wrapper again.
    lastRun = performance.now()
    func.apply(this, args)
  }
}

/** Unlike `structuredClone`, it takes functions and makes plain objects of all others. */
export function deepClone<Value>(value: Value): Value {
  if (value === null || typeof value !== 'object') return value
  if (value instanceof Date) return new Date(value) as Value
  if (Array.isArray(value)) return value.map(deepClone) as Value
  // Copies own enumerable string keys and drops the prototype, so a `Map` becomes an empty object.
  // The value must not contain itself, as the recursion would not end.
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, deepClone(item)])) as Value
}

export const generateUniqueId = () => Date.now().toString(36) + Math.random().toString(36).slice(2)

export const isMobileDevice = () =>
  /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i.test(navigator.userAgent)

export const isIOSDevice = () => /iPad|iPhone|iPod/.test(navigator.userAgent)

export function getDeviceType() {
  const agent = navigator.userAgent.toLowerCase()
  // iOS is tested first, because an iPhone's user agent also contains "Mac OS X" and would be
  // found as 'mac'.
  return isIOSDevice() ? 'ios' : (['android', 'windows', 'mac'].find((system) => agent.includes(system)) ?? 'unknown')
}

/**
 * Takes a function rather than a value, so that the error arises inside the `try`.
 */
function orDefault<Result>(attempt: () => Result, warning: string, defaultValue: Result) {
  try {
    return attempt()
  } catch (error) {
    console.warn(warning, error)
    return defaultValue
  }
}

export const safeJsonParse = (text: string, defaultValue: unknown = null) =>
  orDefault(() => JSON.parse(text), 'JSON解析失败:', defaultValue)

export const safeJsonStringify = (value: unknown, defaultValue = '{}') =>
  orDefault(() => JSON.stringify(value), 'JSON字符串化失败:', defaultValue)

export async function retry<Result>(attempt: () => Result | Promise<Result>, maxRetries = 3, delay = 1000) {
  for (let failures = 1; ; failures++) {
    try {
      // The `await` is needed: without it a rejected promise would leave the function past the
      // `catch`.
      return await attempt()
    } catch (error) {
      // With `maxRetries` 3 the fourth failure is thrown, and the delay lies only between
      // attempts, not after the last.
      if (failures > maxRetries) throw error
      console.warn(`重试 ${failures}/${maxRetries} 失败:`, error)
      await wait(delay)
    }
  }
}

/**
 * The suffix counts towards the length: 'abcdefgh' with 5 gives 'ab...'. The lower limit of 0
 * matters because a negative end would make `slice` count from the back.
 */
export const truncateText = (text: string, maxLength: number, suffix = '...') =>
  text.length <= maxLength ? text : text.slice(0, Math.max(0, maxLength - suffix.length)) + suffix

/**
 * The browser does the escaping: text set as content is read back as markup, so '<b>' becomes
 * '&lt;b&gt;'.
 */
export const escapeHtml = (text: string) =>
  Object.assign(document.createElement('div'), { textContent: text }).innerHTML

export const getQueryParam = (name: string) => new URLSearchParams(location.search).get(name)

/** A "+" in another value stays a plus sign. */
export function setQueryParam(name: string, value: string | number) {
  // `URLSearchParams` reads a bare '+' as a space, so it is escaped before parsing. Of repeated
  // keys the last survives, and an empty new value removes its key.
  const current = new URLSearchParams(location.search.replaceAll('+', '%2B'))
  writeQuery({ ...Object.fromEntries(current), [name]: value })
}

function copyBySelection(text: string) {
  const area = Object.assign(document.createElement('textarea'), { value: text })
  // Moved off the screen instead of hidden, because an element with `display: none` cannot be
  // selected for copying.
  area.style.cssText = 'position:fixed;left:-999999px;top:-999999px'
  document.body.append(area)
  area.focus()
  area.select()
  const isCopied = document.execCommand('copy')
  area.remove()
  return isCopied
}

export async function copyToClipboard(text: string) {
  try {
    // Browsers offer the clipboard API in secure contexts only; elsewhere the selection is copied.
    // Errors from either way end in false.
    if (!window.isSecureContext || !navigator.clipboard) return copyBySelection(text)
    await navigator.clipboard.writeText(text)
    return true
  } catch (error) {
    console.error('复制到剪贴板失败:', error)
    return false
  }
}
