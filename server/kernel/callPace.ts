import { setImmediate, setTimeout } from 'node:timers/promises'
import { onReset } from './reset'

/** Far above a duel, a fast typist, or a phone that sends what was written offline. */
const CALLS_PER_SECOND = 50
const BURST = 300

const CALL_TIME = 1000 / CALLS_PER_SECOND

/** When each user's next call would be due if they all came evenly. */
const dueTimes = new Map<string, number>()
onReset(() => dueTimes.clear())

/**
 * Resolves when the next call of a user may run: each in a turn of its own, so that others are served in between, and
 * later for who calls faster than any hand could.
 */
export async function nextCall(userCode: string) {
  const time = performance.now()
  const due = Math.max(dueTimes.get(userCode) ?? 0, time - BURST * CALL_TIME) + CALL_TIME
  dueTimes.set(userCode, due)
  await (due > time ? setTimeout(due - time) : setImmediate())
}
