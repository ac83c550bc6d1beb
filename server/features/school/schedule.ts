/*
 * Derives the status of a test or room from its times and the clock, and turns times given as text
 * into checked spans.
 */
import dayjs from 'dayjs'
import { gt, isNull, lte, or, and, type Column } from 'drizzle-orm'
import type { TestTimeStatus } from '@contract/school/tests'
import { localMinute, localTime, now } from '../../kernel/clock'
import { refuse } from '../../kernel/endpoint'

/**
 * Nothing has started while a time is missing. The end itself is already outside: from 9:00 to
 * 10:00, the status is '1' at 9:00 and '2' at 10:00.
 */
export function statusOf({ startsAt, endsAt }: { startsAt: number | null; endsAt: number | null }): TestTimeStatus {
  if (!startsAt || !endsAt || now() < startsAt) return '0'
  return now() < endsAt ? '1' : '2'
}

/** The condition of a list's filter: all, not started, in progress, ended. */
export const matchesFilter = ({ startsAt, endsAt }: { startsAt: Column; endsAt: Column }, filter: number) =>
  [
    undefined,
    or(isNull(startsAt), gt(startsAt, now())),
    and(lte(startsAt, now()), gt(endsAt, now())),
    lte(endsAt, now()),
  ][filter]

export const toMinute = (time: number | null) => (time ? localMinute(time) : '')

function parseTime(text: string) {
  // Unreadable text gives NaN, which fails the comparison below.
  const time = dayjs(text).valueOf()
  // A day such as the 31st of February would roll over.
  return time > 0 && localTime(time).startsWith(text) ? time : refuse('时间格式不正确')
}

export function parseSpan(start: string, end: string) {
  const [startsAt, endsAt] = [parseTime(start), parseTime(end)]
  if (endsAt <= startsAt) refuse('结束时间必须晚于开始时间')
  return { startsAt, endsAt }
}
