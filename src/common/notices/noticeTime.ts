/*
 * Words a notice's time relative to the current day, and gives an empty string for a time that
 * can't be read.
 */
import { dayjs, readTime } from '@/utils/timeUtils'

/** The time of day for today and yesterday, otherwise the date. */
export function noticeTime(creatTime: string) {
  const time = readTime(creatTime)
  if (!time) return ''
  const today = dayjs().startOf('day')
  if (time.isSame(today, 'day')) return time.format('HH:mm')
  if (time.isSame(today.subtract(1, 'day'), 'day')) return time.format('[昨天] HH:mm')
  if (time.year() > today.year()) return time.format('YYYY/M/D HH:mm:ss')
  // A later day of this year keeps its year: on 26 December 2026, the 28th shows as 2026年12月28日.
  const isPastOfThisYear = time.isBefore(today) && time.isSame(today, 'year')
  return time.format(isPastOfThisYear ? 'M月D日' : 'YYYY年M月D日')
}
