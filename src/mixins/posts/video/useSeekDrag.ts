import { clamp } from '@vueuse/core'
import { ref, type Ref } from 'vue'
import { capturePointer, isMainPress } from './gestures'

/** A share from 0 to 1 as a width, such as "37.50%". */
export const percentOf = (share: number) => `${(clamp(share || 0, 0, 1) * 100).toFixed(2)}%`

/** Follows a finger along a track. `share` is where it is, from 0 to 1; a cancelled drag ends without a jump. */
export function useSeekDrag(track: Readonly<Ref<HTMLElement | null>>, onRelease: (share: number) => void) {
  const share = ref<number>()

  function shareAt({ clientX }: { clientX: number }) {
    const { left, width } = track.value!.getBoundingClientRect()
    return width ? clamp((clientX - left) / width, 0, 1) : 0
  }

  const listeners = {
    pointerdown(event: PointerEvent) {
      if (!isMainPress(event)) return
      event.stopPropagation()
      capturePointer(event)
      share.value = shareAt(event)
    },
    pointermove(event: PointerEvent) {
      if (share.value !== undefined) share.value = shareAt(event)
    },
    pointerup(event: PointerEvent) {
      if (share.value !== undefined) onRelease(shareAt(event))
      share.value = undefined
    },
    pointercancel: () => (share.value = undefined),
  }

  return { share, shareAt, listeners }
}
