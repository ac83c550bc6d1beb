import { twoDigits } from './timeUtils'

/** A picker's column of the numbers from `first` to `last`. */
export const numberWheel = (first: number, last: number, textOf: (value: number) => string) =>
  Array.from({ length: last - first + 1 }, (_, place) => ({ value: first + place, text: textOf(first + place) }))

/** A column such as "08时", "09时". */
export const twoDigitWheel = (first: number, last: number, unit: string) =>
  numberWheel(first, last, (value) => twoDigits(value) + unit)
