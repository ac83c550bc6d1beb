/*
 * Checks the start time picker against a fixed moment near the end of a year, where hour, day,
 * month and year are all about to roll over.
 */
import { expect, it } from 'vitest'
import { dayjs } from '@/utils/timeUtils'
import { startColumns, startOf, startValuesOf } from './timeColumns'

/**
 * The 30 seconds matter: 22:58 has begun but may still be chosen, because times are compared by
 * the minute.
 */
const now = dayjs('2025-12-31 22:58:30')
/**
 * Joins each wheel's first and last label.
 */
const ranges = (time: string) =>
  startColumns(startValuesOf(dayjs(time)), now).map((column) => `${column[0]!.text}-${column.at(-1)!.text}`)

it.each([
  ['2025-12-31 22:58', ['12月-11月', '31日-31日', '22时-23时', '58分-59分']],
  ['2025-12-31 23:00', ['12月-11月', '31日-31日', '22时-23时', '00分-59分']],
  ['2026-02-01 00:00', ['12月-11月', '1日-28日', '00时-23时', '00分-59分']],
])('with %s chosen, nothing past is offered', (time, expected) => {
  expect(ranges(time)).toEqual(expected)
})

it.each([
  ['2025-12-31 22:57', undefined],
  ['2025-12-31 22:58', '2025-12-31 22:58:00'],
  ['2026-01-31 08:05', '2026-01-31 08:05:00'],
])('choosing %s starts at %s', (time, start) => {
  expect(startOf(startValuesOf(dayjs(time)), now)?.format('YYYY-MM-DD HH:mm:ss')).toBe(start)
})
