import { ref } from 'vue'

const FURTHEST = 100
const FAR_ENOUGH = 50

/** A panel at the left edge that a finger pushes away. Moves that are rather vertical belong to its content. */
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
      const across = clientX - start.clientX
      if (Math.abs(clientY - start.clientY) <= Math.abs(across)) offset.value = Math.min(0, Math.max(across, -FURTHEST))
    },
    touchend() {
      if (offset.value < -FAR_ENOUGH) close()
      release()
    },
    touchcancel: release,
  }
  return { offset, touches }
}
