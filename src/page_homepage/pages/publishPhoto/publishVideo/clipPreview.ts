import { useRafFn, useThrottleFn } from '@vueuse/core'
import { ref, type Ref } from 'vue'
import { onPageHide } from '@/shell/page'

const SEEK_THROTTLE = 200
const LOOP_MARGIN = 0.1

/** Drives the player: shows the frame under a handle, or plays the selected segment in a loop. */
export function useClipPreview(
  player: Readonly<Ref<HTMLVideoElement | null>>,
  segment: Readonly<Ref<{ start: number; end: number }>>,
) {
  const currentTime = ref(0)

  function seek(time: number) {
    currentTime.value = time
    if (player.value) player.value.currentTime = time
  }

  function playFromStart() {
    seek(segment.value.start)
    player.value?.play().catch(() => player.value?.paused && stop())
  }

  // The player's own time updates come only four times a second, which would overshoot the end.
  const loop = useRafFn(
    () => {
      currentTime.value = player.value?.currentTime ?? 0
      if (player.value?.ended || currentTime.value >= segment.value.end - LOOP_MARGIN) playFromStart()
    },
    { immediate: false },
  )

  function stop() {
    loop.pause()
    player.value?.pause()
  }
  onPageHide(stop)

  function togglePreview() {
    if (loop.isActive.value) return stop()
    playFromStart()
    loop.resume()
  }

  const seekWhileDragging = useThrottleFn(seek, SEEK_THROTTLE, false)
  return { currentTime, isPreviewingClip: loop.isActive, seek, seekWhileDragging, togglePreview, stop }
}
