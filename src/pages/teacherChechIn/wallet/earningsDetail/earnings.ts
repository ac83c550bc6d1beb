import { dayjs } from '@/utils/timeUtils'
import type { Amount, CourseOrder } from '@contract/wallet'

/** To the nearest cent, unlike the balance. The exponent moves the point without a float's error. */
export const roundAmount = (amount?: Amount) =>
  ((Math.round(Number(`${parseFloat(String(amount))}e2`)) || 0) / 100).toFixed(2)

export const newestFirst = (orders: CourseOrder[]) => [...orders].sort((a, b) => dayjs(b.CreatedAt).diff(a.CreatedAt))
