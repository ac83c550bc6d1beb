import { ref } from 'vue'

const MAX_OFFSET = 100
const CLOSE_THRESHOLD = 50

/** Swipe left to close a drawer. Mostly vertical moves are ignored, so that its content can scroll. */
export function useDragToClose(close: () => void) {
  const offset = ref(0)
  let start = { clientX: 0, clientY: 0 }

  const release = () => {
    offset.value = 0
  }
  const touches = {
    touchstart({ touches }: TouchEvent) {
      start = touches[0]!
    },
    touchmove({ touches }: TouchEvent) {
      const { clientX, clientY } = touches[0]!
      const deltaX = clientX - start.clientX
      if (Math.abs(clientY - start.clientY) <= Math.abs(deltaX))
        offset.value = Math.min(0, Math.max(deltaX, -MAX_OFFSET))
    },
    touchend() {
      if (offset.value < -CLOSE_THRESHOLD) close()
      release()
    },
    touchcancel: release,
  }
  return { offset, touches }
}
