/*
 * Reads a login code's key=value pairs, judges whether it can be used, and words the time it has
 * left. Validation relies on parsing having ensured a numeric expireTime.
 */
import { LOGIN_CODE } from '@contract/profile/loginCode'

const REQUIRED_KEYS = ['uuid', 'timestamp', 'expireTime', 'expiresIn', 'app', 'version'] as const

export type LoginQRCodeParams = Record<(typeof REQUIRED_KEYS)[number], string>

export const isLoginQRCode = (text: string) => text.startsWith(LOGIN_CODE.prefix)

/** Undefined when a value is missing or unreadable. */
export function parseLoginQRCode(text: string) {
  try {
    const pairs = text
      .slice(LOGIN_CODE.prefix.length)
      .split('&')
      .map((part) => part.split('='))
      .filter(([key, value]) => key && value)
      .map(([key, value]) => [key, decodeURIComponent(value!)])
    // When a key occurs twice, the later value wins.
    const params = Object.fromEntries(pairs) as LoginQRCodeParams
    // Fifteen digits stay within the integers that Number holds exactly; a NaN would never count
    // as expired.
    return REQUIRED_KEYS.every((key) => params[key]) && /^\d{1,15}$/.test(params.expireTime) ? params : undefined
  } catch {
    return undefined
  }
}

/** Why the code can't be used; undefined if it can. */
export function validateLoginQRCode({ app, version, expireTime }: LoginQRCodeParams, now = Date.now()) {
  if (app !== LOGIN_CODE.app) return '二维码应用标识错误'
  if (version !== LOGIN_CODE.version) return '二维码版本不支持'
  if (now >= Number(expireTime)) return '二维码已过期'
}

export function formatRemainingTime(milliseconds: number) {
  // Past times become 0. Seconds round down but minutes up, so 61,000 ms gives 61 seconds and then
  // 2 minutes.
  const seconds = Math.max(0, Math.floor(milliseconds / 1000))
  return seconds < 60 ? `${seconds}秒` : `${Math.ceil(seconds / 60)}分钟`
}
