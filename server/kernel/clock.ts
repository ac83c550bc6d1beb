import dayjs from 'dayjs'
import { onReset } from './reset'

export const SECOND = 1000
export const MINUTE = 60 * SECOND
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

let offset = 0
let stoppedAt: number | undefined
onReset(() => (offset = 0))

/** The back end's time in milliseconds. Use it in place of `Date.now()`: tests can move it. */
export const now = () => stoppedAt ?? Date.now() + offset

/** The clock stands still meanwhile, so that all that `work` writes has one time. */
export function withStoppedClock(work: () => void) {
  stoppedAt = now()
  try {
    work()
  } finally {
    stoppedAt = undefined
  }
}

export function setClock(time: number) {
  offset = time - Date.now()
}

/** As the app reads it: "YYYY-MM-DD HH:mm:ss". */
export const localTime = (time = now()) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')

export const localMinute = (time: number) => dayjs(time).format('YYYY-MM-DD HH:mm')

export const startOfDay = (time = now()) => dayjs(time).startOf('day').valueOf()
