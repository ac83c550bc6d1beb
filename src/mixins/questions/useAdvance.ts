import type { Ref } from 'vue'
import { useTimers } from '../timers'

const ADVANCE_AFTER = 200
const SAME_STEP = 700

/** Moves on after an answer. A tap on "下一题" right behind it means the same step. */
export function useAdvance(isLast: Ref<boolean>, step: (by: 1 | -1) => unknown) {
  const { after } = useTimers()
  let stop = () => {}
  let advancedAt = 0

  function stay() {
    stop()
    advancedAt = 0
  }

  /** Called at each tap on an option. */
  function advance(isAnswered: boolean) {
    stay()
    if (!isAnswered || isLast.value) return
    stop = after(ADVANCE_AFTER, () => {
      advancedAt = Date.now()
      step(1)
    })
  }

  function byHand(run: () => unknown) {
    const isSameStep = Date.now() - advancedAt < SAME_STEP
    stay()
    if (!isSameStep) run()
  }

  function previous() {
    stay()
    step(-1)
  }

  return { advance, byHand, previous }
}
