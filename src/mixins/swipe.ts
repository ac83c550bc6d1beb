const SHORTEST = 40

/** Sideways strokes over an element; one that begins where `data-img` stands belongs to the picture there. */
export function useSwipe({ onLeft, onRight }: { onLeft: () => void; onRight: () => void }) {
  let start: Touch | undefined

  return {
    touchstart(event: TouchEvent) {
      const isFree = event.touches.length === 1 && !(event.target as Element).closest('[data-img]')
      start = isFree ? event.touches[0] : undefined
    },
    touchmove({ touches: [touch] }: TouchEvent) {
      if (!start || !touch) return
      const [x, y] = [touch.clientX - start.clientX, touch.clientY - start.clientY]
      if (Math.max(Math.abs(x), Math.abs(y)) < SHORTEST) return
      start = undefined
      if (Math.abs(x) <= Math.abs(y)) return
      if (x < 0) onLeft()
      else onRight()
    },
  }
}
