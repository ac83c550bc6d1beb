/*
 * Formats days as YYYY-MM-DD in the server's local time zone and lists consecutive ones.
 */
import dayjs, { type ConfigType } from 'dayjs'
import { now } from '../../kernel/clock'

export const localDate = (time: ConfigType = now()) => dayjs(time).format('YYYY-MM-DD')

export const datesFrom = (first: ConfigType, count: number) =>
  Array.from({ length: count }, (_, index) => localDate(dayjs(first).add(index, 'day')))
