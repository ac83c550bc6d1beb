import { maskPhoneNumber } from './contact'
import { $baseURL } from './request'
import { dayjs, readTime, twoDigits, type Time } from './timeUtils'

const UPLOAD_HOST = /^https?:\/\/[^/]+(?=\/uploads\/[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12})/i

/** An uploaded file's address without its host, which is the server as the sender's app knew it. Others stay. */
export const withoutUploadHost = (address: string) => address.replace(UPLOAD_HOST, '')

const normaliseUrl = (entry: unknown) => {
  const text = typeof entry === 'string' ? withoutUploadHost(entry.trim()) : ''
  if (!text || /^https?:\/\//.test(text)) return text
  return `${$baseURL}/${text.replace(/^\/{1,2}/, '')}`
}

/** Absolute URLs from an array or a comma-separated string. */
export const formatUrls = (value: unknown) =>
  (Array.isArray(value) ? value : String(value ?? '').split(',')).map(normaliseUrl).filter(Boolean)

/** The absolute URL of a server file; the first one if there are several. */
export const formatUrl = (value: unknown) => formatUrls(value)[0] ?? ''

export function formatNickname(name: unknown, maxLength = 6) {
  if (typeof name !== 'string' || !name.trim()) return '暂无昵称'
  const halfCharacterAtEnd = /[\uD800-\uDBFF]$/
  return name.length > maxLength ? `${name.slice(0, maxLength).replace(halfCharacterAtEnd, '')}...` : name
}

const weekdays = ['日', '一', '二', '三', '四', '五', '六']

/** A time by a pattern of {y}, {m}, {d}, {h}, {i}, {s} and {a}, the weekday; nothing for no time. */
export function parseTime(time: Time, pattern = '{y}-{m}-{d} {h}:{i}:{s}') {
  const read = readTime(time)
  if (!read) return ''
  const parts: Record<string, number> = {
    y: read.year(),
    m: read.month() + 1,
    d: read.date(),
    h: read.hour(),
    i: read.minute(),
    s: read.second(),
  }
  return pattern.replace(/\{[ymdhisa]*([ymdhisa])\}/g, (_group, letter: string) =>
    letter === 'a' ? weekdays[read.day()]! : twoDigits(parts[letter]!),
  )
}

/** "3分钟前" for a while, then the day, by the pattern where one is given. */
export function formatTime(time: Time, pattern?: string) {
  const read = readTime(time)
  if (!read) return ''
  const age = dayjs().diff(read, 'second', true)
  if (age < 30) return '刚刚'
  if (age < 3600) return `${Math.ceil(age / 60)}分钟前`
  if (age < 86400) return `${Math.ceil(age / 3600)}小时前`
  if (age < 172800) return '1天前'
  return pattern ? parseTime(time, pattern) : read.format('M月D日H时m分')
}

export const formatDate = (date: Time) => readTime(date)?.format('YYYY年MM月DD日') ?? 'N/A'

/** A number that may have come as text, or not at all. */
export const numberOf = (value: unknown) => parseFloat(String(value)) || 0

/** A count; from 10000 on in ten thousands, so that 12345 with the unit "w" is "1.2w". */
export function shortCount(value: unknown, unit: string) {
  const count = numberOf(value)
  return count >= 10_000 ? `${(Math.round(count / 1000) / 10).toFixed(1)}${unit}` : String(count)
}

export function formatPhoneNumber(phone?: string | null) {
  if (!phone) return '*'.repeat(11)
  return phone.length === 11 ? maskPhoneNumber(phone) : phone
}

/** Where the second and third group of a room code begin, by its length. */
const roomCodeGroups: Record<number, [number, number]> = { 9: [3, 6], 10: [3, 6], 11: [3, 7], 12: [4, 8] }

export function formatRoomCode(code?: string | number | null) {
  const text = String(code ?? '')
  const [second, third] = roomCodeGroups[text.length] ?? []
  return second ? [text.slice(0, second), text.slice(second, third), text.slice(third)].join(' ') : text
}

/** A percentage with two decimals. A zero total gives "-", or "0" in number mode. */
export function calculatePercentage(part: unknown, total: unknown, noPercentSign = false, mode?: 'number') {
  const [share, whole] = [Number(part), Number(total)]
  if (!Number.isFinite(share) || !Number.isFinite(whole)) return 'Invalid input'
  if (!whole) return mode === 'number' ? '0' : '-'
  return `${((share / whole) * 100).toFixed(2)}${noPercentSign ? '' : '%'}`
}
