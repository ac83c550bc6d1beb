/*
 * Turns pointer events into a tap callback and an `isLongPressed` flag. `start` exists only while
 * a main press is still a candidate, and `clear` ends a press in every case, stopping its timer so
 * that no late long press appears.
 */
import { ref } from 'vue'
import { useTimers } from '@/mixins/timers'
import { capturePointer, isMainPress, MOVE_TOLERANCE } from './gestures'

const TAP_TIME = 300
const LONG_PRESS_TIME = 500

/** Pointer listeners that tell a tap from a long press; a finger that moves away first is neither. */
export function usePress(onTap: () => void) {
  const { after } = useTimers()
  const isLongPressed = ref(false)
  let start: { x: number; y: number; time: number; stopTimer: () => void } | undefined

  function clear() {
    start?.stopTimer()
    start = undefined
    isLongPressed.value = false
  }

  const listeners = {
    pointerdown(event: PointerEvent) {
      clear()
      if (!isMainPress(event)) return
      capturePointer(event)
      const { clientX: x, clientY: y, timeStamp } = event
      start = { x, y, time: timeStamp, stopTimer: after(LONG_PRESS_TIME, () => (isLongPressed.value = true)) }
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      // Once the press is long, moving the finger no longer ends it.
      if (!start || isLongPressed.value) return
      if (Math.max(Math.abs(clientX - start.x), Math.abs(clientY - start.y)) > MOVE_TOLERANCE) clear()
    },
    pointerup({ timeStamp }: PointerEvent) {
      // Released after 250 ms it is a tap; after 400 ms it is neither, as the long press begins at
      // 500.
      if (start && !isLongPressed.value && timeStamp - start.time < TAP_TIME) onTap()
      clear()
    },
    pointercancel: clear,
  }

  return { isLongPressed, listeners, clear }
}
