/*
 * Shortens counts: thousands become "k" here, and `shortCount` handles the rest.
 */
import { numberOf, shortCount } from '@/utils/format'

/** 999, 1.5k, 1.2w. */
export function formatCount(count: number | string | undefined) {
  const number = numberOf(count)
  return number >= 1000 && number < 10_000 ? `${(number / 1000).toFixed(1)}k` : shortCount(number, 'w')
}
