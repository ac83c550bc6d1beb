/*
 * Splits minutes into days, hours and minutes and drops the units that are zero: 1500 gives
 * "1天1小时".
 */
import { numberOf } from '@/utils/format'

/** "45分钟", "2小时", "1小时30分钟" or "3天". */
export function formatTotalTime(totalMinutes?: number | string) {
  const total = numberOf(totalMinutes)
  const amounts = { 天: Math.floor(total / (24 * 60)), 小时: Math.floor(total / 60) % 24, 分钟: total % 60 }
  const parts = Object.entries(amounts).map(([unit, amount]) => (amount ? amount + unit : ''))
  return parts.join('') || '0分钟'
}
