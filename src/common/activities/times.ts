import { dayjs } from '@/utils/timeUtils'

/** Milliseconds of an ISO 8601 text or a local "YYYY-MM-DD HH:mm"; undefined for anything else. */
export function readTime(text: string | undefined) {
  const time = text ? dayjs(text).valueOf() : NaN
  return Number.isNaN(time) ? undefined : time
}
