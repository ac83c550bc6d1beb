import type { Dayjs } from 'dayjs'
import { numberWheel, twoDigitWheel } from '@/utils/numberWheel'

export const lengthColumns = [
  numberWheel(0, 12, (hours) => `${hours}小时`),
  numberWheel(0, 59, (minutes) => `${minutes}分钟`),
]

/** A month's value counts from the year 0, so that it names its year too. */
const monthValueOf = (time: Dayjs) => time.year() * 12 + time.month()

const monthOf = (value: number, now: Dayjs) => now.startOf('month').add(value - monthValueOf(now), 'month')

export const startValuesOf = (time: Dayjs) => [monthValueOf(time), time.date(), time.hour(), time.minute()]

/** Month, day, hour and minute for the chosen values; nothing before the current minute is offered. */
export function startColumns([month = 0, day = 0, hour = 0]: number[], now: Dayjs) {
  const firstMonth = monthValueOf(now)
  const isThisMonth = month <= firstMonth
  const lastDay = monthOf(Math.max(month, firstMonth), now).daysInMonth()
  const isToday = isThisMonth && (day <= now.date() || day > lastDay)
  const isThisHour = isToday && hour <= now.hour()
  return [
    numberWheel(firstMonth, firstMonth + 11, (value) => `${(value % 12) + 1}月`),
    numberWheel(isThisMonth ? now.date() : 1, lastDay, (value) => `${value}日`),
    twoDigitWheel(isToday ? now.hour() : 0, 23, '时'),
    twoDigitWheel(isThisHour ? now.minute() : 0, 59, '分'),
  ]
}

/** Nothing when the minute has passed while the picker stood open. */
export function startOf([month = 0, day = 1, hour = 0, minute = 0]: number[], now: Dayjs) {
  const start = monthOf(month, now).date(day).hour(hour).minute(minute)
  return start.isBefore(now, 'minute') ? undefined : start
}
