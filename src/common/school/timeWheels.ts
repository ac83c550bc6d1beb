import { dayjs } from '@/utils/timeUtils'

const UNITS = ['年', '月', '日', '时', '分']
const YEARS_AHEAD = 10

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** Year, month, day, hour and minute of a time; of the present without one. */
export const wheelValuesOf = (time?: string) => dayjs(time).format('YYYY M D H m').split(' ').map(Number)

/** "YYYY-MM-DD HH:mm". */
export function timeOfWheels(values: number[]) {
  const [year, month, day, hour, minute] = values.map(twoDigits)
  return `${year}-${month}-${day} ${hour}:${minute}`
}

/** The columns of a picker that stands at `picked` and offers no moment before `earliest`. */
export function timeWheels(picked: number[], earliest: number[]) {
  const lowest = [0, 1, 1, 0, 0]
  const highest = [earliest[0]! + YEARS_AHEAD, 12, new Date(picked[0]!, picked[1]!, 0).getDate(), 23, 59]
  return UNITS.map((unit, column) => {
    const isAtEarliest = earliest.slice(0, column).every((value, place) => picked[place]! <= value)
    const first = (isAtEarliest ? earliest : lowest)[column]!
    return Array.from({ length: highest[column]! - first + 1 }, (_, index) => ({
      value: first + index,
      text: twoDigits(first + index) + unit,
    }))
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
