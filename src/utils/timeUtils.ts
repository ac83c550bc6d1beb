import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import calendarPlugin from 'dayjs/plugin/calendar'

dayjs.extend(calendarPlugin)
dayjs.locale('zh-cn')

export { dayjs }

/** Server times are local and come with "-" or "/" between the parts of the date. */
export type Time = Date | number | string | undefined | null

/** Reads dates, date texts, milliseconds, and seconds, which have ten digits. Undefined for anything else. */
export function readTime(time: Time) {
  if (!time) return undefined
  const isNumber = typeof time !== 'object' && /^\d+$/.test(String(time))
  const read = dayjs(isNumber ? Number(time) * (String(time).length === 10 ? 1000 : 1) : time)
  return read.isValid() ? read : undefined
}

/** A time by a pattern of Day.js; nothing for a time that is missing or unreadable. */
export const timeText = (time: Time, pattern: string) => readTime(time)?.format(pattern) ?? ''

function readServerTime(text: string) {
  const time = readTime(text)
  if (text && !time) console.error('Invalid date:', text)
  return time
}

export const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')

/** The age shown under posts, comments and messages; days are periods of 24 hours. */
export function fromNow(text: string) {
  const time = readServerTime(text)
  if (!time) return ''
  const [minutes, hours, days, months] = (['minute', 'hour', 'day', 'month'] as const).map((unit) =>
    dayjs().diff(time, unit),
  )
  if (minutes! < 5) return '刚刚'
  if (minutes! < 60) return `${minutes}分钟前`
  if (hours! < 24) return `${hours}小时前`
  if (days! < 3) return `${days === 1 ? '昨天' : '前天'} ${time.format('HH:mm')}`
  if (days! < 7) return `${days}天前`
  return time.format(months! < 12 ? 'MM月DD日 HH:mm' : 'YYYY-MM-DD HH:mm')
}

/** An age by calendar days: what happened before midnight was yesterday. */
export function friendly(text: string) {
  const time = readServerTime(text)
  if (!time) return ''
  const today = dayjs()
  const minutes = today.diff(time, 'minute')
  if (time.isSame(today, 'day')) {
    if (minutes < 1) return '刚刚'
    return minutes < 60 ? `${minutes}分钟前` : time.format('[今天] HH:mm')
  }
  if (time.isSame(today.subtract(1, 'day'), 'day')) return time.format('[昨天] HH:mm')
  return time.format(time.isSame(today, 'year') ? 'MM月DD日 HH:mm' : 'YYYY年MM月DD日 HH:mm')
}

export const calendar = (time: Time) =>
  dayjs(time).calendar(null, {
    sameDay: '[今天] HH:mm',
    nextDay: '[明天] HH:mm',
    nextWeek: 'dddd HH:mm',
    lastDay: '[昨天] HH:mm',
    lastWeek: '[上周] dddd HH:mm',
    sameElse: 'YYYY年MM月DD日 HH:mm',
  })

/** The exact age: "1天5分钟前". */
export function detailed(time: Time) {
  const minutes = dayjs().diff(time, 'minute')
  const parts = [
    [Math.floor(minutes / 1440), '天'],
    [Math.floor(minutes / 60) % 24, '小时'],
    [minutes % 60, '分钟'],
  ] as const
  const text = parts.map(([count, unit]) => (count > 0 ? `${count}${unit}` : '')).join('')
  return text ? `${text}前` : '刚刚'
}

export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Hours, minutes and seconds; what is no duration counts as none. */
export function clockParts(seconds: number) {
  const whole = Math.floor(seconds) > 0 ? Math.floor(seconds) : 0
  return [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60] as const
}

/** "mm:ss"; the minutes go on beyond 59. */
export function formatClock(duration: number) {
  const [hours, minutes, seconds] = clockParts(duration)
  return [60 * hours + minutes, seconds].map(twoDigits).join(':')
}

/** Minutes and seconds, with the hours in front once there are any. */
export function secondsToHHMMSS(seconds: number) {
  const parts = clockParts(seconds)
  return parts
    .slice(parts[0] ? 0 : 1)
    .map(twoDigits)
    .join(':')
}
