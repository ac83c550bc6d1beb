/**
 * Turns a one-finger touch into at most one left or right swipe, decided as soon as the finger has
 * moved 40 pixels along either axis.
 */
const MIN_DISTANCE = 40

/** Touch listeners for horizontal swipes. Swipes that start inside `[data-img]` are left to that image. */
export function useSwipe({ onLeft, onRight }: { onLeft: () => void; onRight: () => void }) {
  let start: Touch | undefined

  return {
    touchstart(event: TouchEvent) {
      const canSwipe = event.touches.length === 1 && !(event.target as Element).closest('[data-img]')
      start = canSwipe ? event.touches[0] : undefined
    },
    touchmove({ touches: [touch] }: TouchEvent) {
      if (!start || !touch) return
      const [x, y] = [touch.clientX - start.clientX, touch.clientY - start.clientY]
      if (Math.max(Math.abs(x), Math.abs(y)) < MIN_DISTANCE) return
      // Cleared before the direction is judged, so a touch that began as a scroll can't become a
      // swipe later. Moving 50 left and 10 down calls `onLeft`; 50 left and 60 down calls nothing.
      start = undefined
      if (Math.abs(x) <= Math.abs(y)) return
      if (x < 0) onLeft()
      else onRight()
    },
  }
}
