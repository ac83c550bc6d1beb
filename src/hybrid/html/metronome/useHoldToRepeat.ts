import { useEventListener } from '@vueuse/core'
import { heldSteps } from './tempo'

const REPEAT_MS = 100

/** Auto-repeats a held tempo button with acceleration, until the press ends or the change is rejected. */
export function useHoldToRepeat(changeBpm: (change: number) => Promise<boolean>) {
  let held: { step: number; since: number; taken: number; timer: number } | undefined

  /** Applies all steps that are due, catching up after a late timer. */
  async function advance(now = performance.now()) {
    if (!held) return
    const repeats = Math.floor((now - held.since + 1) / REPEAT_MS)
    const due = heldSteps(repeats) - held.taken
    held.taken += due
    if (due && !(await changeBpm(held.step * due))) release()
  }

  function release() {
    clearInterval(held?.timer)
    held = undefined
  }

  function stopChangingBpm({ timeStamp }: Event) {
    void advance(timeStamp)
    release()
  }

  function startChangingBpm(step: number, { timeStamp }: Event) {
    release()
    held = { step, since: timeStamp, taken: 0, timer: window.setInterval(() => advance(), REPEAT_MS) }
    void advance(timeStamp)
  }

  useEventListener(['pointerup', 'pointercancel', 'blur'], stopChangingBpm)
  useEventListener(document, 'visibilitychange', stopChangingBpm)

  return { startChangingBpm }
}
