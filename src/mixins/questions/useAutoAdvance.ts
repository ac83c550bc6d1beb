import type { Ref } from 'vue'
import { useTimers } from '../timers'

const ADVANCE_DELAY = 200
const IGNORE_NEXT_WITHIN = 700

/** Advances after an answer. A tap on "下一题" just afterwards is ignored, so that no question is skipped. */
export function useAutoAdvance(isLast: Ref<boolean>, step: (by: 1 | -1) => unknown) {
  const { after } = useTimers()
  let stop = () => {}
  let advancedAt = 0

  function cancel() {
    stop()
    advancedAt = 0
  }

  /** Call on every option tap. */
  function advance(isAnswered: boolean) {
    cancel()
    if (!isAnswered || isLast.value) return
    stop = after(ADVANCE_DELAY, () => {
      advancedAt = Date.now()
      step(1)
    })
  }

  function manualNext(run: () => unknown) {
    const justAdvanced = Date.now() - advancedAt < IGNORE_NEXT_WITHIN
    cancel()
    if (!justAdvanced) run()
  }

  function previous() {
    cancel()
    step(-1)
  }

  return { advance, manualNext, previous }
}
