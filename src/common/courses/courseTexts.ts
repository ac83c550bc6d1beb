import { dayjs } from '@/utils/timeUtils'

/** From 10000 on in ten thousands: 12345 is "1.2w". */
export const formatPlayCount = (count?: number) =>
  count && count >= 10_000 ? `${(Math.round(count / 1000) / 10).toFixed(1)}w` : String(count ?? 0)

export const formatPrice = (yuan: number) => `¥${Number(yuan).toFixed(2)}`

const recentDays = ['今天', '昨天', '前天']

export function formatPublishTime(publishTime: string, now = dayjs()) {
  const time = dayjs(publishTime || null)
  if (!time.isValid()) return ''
  if (!time.isSame(now, 'year')) return time.format('YYYY-MM-DD')
  const day = recentDays[now.startOf('day').diff(time.startOf('day'), 'day')]
  return day ? `${day} ${time.format('HH:mm')}` : time.format('MM/DD')
}
