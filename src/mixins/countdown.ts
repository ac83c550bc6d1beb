import { computed, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { removeStorage, setStorage, storedValue } from '@/shell/storage'
import { useTimers } from './timers'

const KEY = 'verifyCodeCountdown'
const DURATION_SECONDS = 60

/** None after a minute, nor when the phone's clock was set back. */
function secondsLeft(end: unknown) {
  const seconds = Math.ceil((Number(end) - Date.now()) / 1000)
  return seconds > 0 && seconds <= DURATION_SECONDS ? seconds : 0
}

/**
 * Whole seconds until the next code for this purpose may be sent to this receiver. Each pair has a countdown of its own,
 * which survives leaving the page.
 */
export function useCountdown(purpose: MaybeRefOrGetter<string>, receiver: () => string) {
  const ends = storedValue<Record<string, number>>(KEY)
  const now = ref(0)
  const nameOf = (to: string) => `${toValue(purpose)} ${to}`

  function save(changes: Record<string, number> = {}) {
    const running = Object.entries({ ...ends.value, ...changes }).filter(([, end]) => secondsLeft(end))
    if (running.length) setStorage(KEY, Object.fromEntries(running))
    else removeStorage(KEY)
  }

  function tick() {
    now.value = Date.now()
    if (Object.values(ends.value ?? {}).some((end) => !secondsLeft(end))) save()
  }
  tick()
  useTimers().every(1000, tick)

  return {
    seconds: computed(() => (now.value ? secondsLeft(ends.value?.[nameOf(receiver())]) : 0)),
    start: (to = receiver()) => save({ [nameOf(to)]: Date.now() + DURATION_SECONDS * 1000 }),
    stop: (to = receiver()) => save({ [nameOf(to)]: 0 }),
  }
}
