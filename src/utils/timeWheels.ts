import { twoDigitWheel } from '@/utils/numberWheel'
import { dayjs, twoDigits } from '@/utils/timeUtils'

const UNITS = ['年', '月', '日', '时', '分']
const MINUTE_COLUMN = 4

/** Year, month, day, hour and minute of a time; of the present without one. */
export const wheelValuesOf = (time?: string) => dayjs(time).format('YYYY M D H m').split(' ').map(Number)

/** "YYYY-MM-DD HH:mm". */
export function timeOfWheels(values: number[]) {
  const [year, month, day, hour, minute] = values.map(twoDigits)
  return `${year}-${month}-${day} ${hour}:${minute}`
}

const lastDayOf = ([year, month]: number[]) => new Date(year!, month!, 0).getDate()

/** The nearest values that the wheels offer: a day that the month has, and a minute on a step. */
export const clampWheels = ([year, month, day, hour, minute]: number[], minuteStep = 1) => [
  year!,
  month!,
  Math.min(day!, lastDayOf([year!, month!])),
  hour!,
  minute! - (minute! % minuteStep),
]

/** The columns of a picker that stands at `picked` and offers no moment before `earliest`. */
export function timeWheels(picked: number[], earliest: number[], yearsAhead = 10, minuteStep = 1) {
  const lowest = [0, 1, 1, 0, 0]
  const highest = [earliest[0]! + yearsAhead, 12, lastDayOf(picked), 23, 59]
  return UNITS.map((unit, column) => {
    const isAtEarliest = earliest.slice(0, column).every((value, place) => picked[place]! <= value)
    const first = (isAtEarliest ? earliest : lowest)[column]!
    const wheel = twoDigitWheel(first, highest[column]!, unit)
    return column === MINUTE_COLUMN ? wheel.filter(({ value }) => value % minuteStep === 0) : wheel
  })
}

const USUAL_HOURS = 2

/** Where the picker of an end time opens: a usual length after the start, but not after `limit`. */
export function suggestedEnd(start: string, limit?: string) {
  const end = dayjs(start || undefined)
    .add(USUAL_HOURS, 'hour')
    .format('YYYY-MM-DD HH:mm')
  return limit && limit < end ? limit : end
}
