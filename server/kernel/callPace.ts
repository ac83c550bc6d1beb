import { setImmediate, setTimeout } from 'node:timers/promises'
import { onReset } from './reset'

/** A user may make 50 calls a second and keep the process busy for a tenth of the time. */
const TIME_PER_CALL = 20
const TIME_PER_BUSY_MS = 10
/** What may come at once, such as 300 messages written offline. */
const BURST_TIME = 6000

/** When each user's next call would be due if they all came evenly. */
const dueTimes = new Map<string, number>()
onReset(() => dueTimes.clear())

const postpone = (userCode: string, from: number, time: number) =>
  dueTimes.set(userCode, Math.max(dueTimes.get(userCode) ?? 0, from) + time)

/**
 * Runs each call of a user in a turn of its own, so that others are served in between, and later for who calls more
 * than a duel, a fast typist or a phone that catches up.
 */
export async function runInTurn(userCode: string, call: () => void) {
  const arrival = performance.now()
  const wait = (dueTimes.get(userCode) ?? 0) - arrival
  postpone(userCode, arrival - BURST_TIME, TIME_PER_CALL)
  await (wait > 0 ? setTimeout(wait) : setImmediate())
  const start = performance.now()
  call()
  postpone(userCode, 0, (performance.now() - start) * TIME_PER_BUSY_MS)
}
