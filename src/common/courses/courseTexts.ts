/*
 * Formats play counts, prices and publish times of courses for display.
 */
import { shortCount } from '@/utils/format'
import { dayjs, readTime } from '@/utils/timeUtils'

export const formatPlayCount = (count?: number) => shortCount(count, 'w')

export const formatPrice = (yuan: number) => `¥${Number(yuan).toFixed(2)}`

const recentDays = ['今天', '昨天', '前天']

export function formatPublishTime(publishTime: string, now = dayjs()) {
  const time = readTime(publishTime)
  if (!time) return ''
  // Comes before the day names, so on January 1 the day before shows its full date.
  if (!time.isSame(now, 'year')) return time.format('YYYY-MM-DD')
  // Counts calendar days, not 24-hour spans: 23:59 yesterday gives 1 at 08:00 today. A future day
  // gives a negative index and so no name.
  const day = recentDays[now.startOf('day').diff(time.startOf('day'), 'day')]
  return day ? `${day} ${time.format('HH:mm')}` : time.format('MM/DD')
}
