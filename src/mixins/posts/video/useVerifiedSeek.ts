import { useTimers } from '@/mixins/timers'

export interface Seekable {
  currentTime: number
  toSeek: (seconds: number) => void
}

const CHECK_DELAY = 800
const RETRY_DELAY = 300
const RETRIES = 7

/** Jumps in a looping video, and repeats a jump that the player has not taken. */
export function useVerifiedSeek(player: () => Seekable, duration: () => number) {
  const { after } = useTimers()
  let stopTimer: (() => void) | undefined
  const cancel = () => stopTimer?.()

  /** Measured round the loop: after a jump to the end the video is at its start. */
  function distanceTo(target: number) {
    const distance = Math.abs(player().currentTime - target)
    return Math.min(distance, duration() - distance)
  }

  function retry(target: number, left: number) {
    player().toSeek(target)
    if (left > 1 && distanceTo(target) > 1) stopTimer = after(RETRY_DELAY, () => retry(target, left - 1))
  }

  function seek(target: number) {
    cancel()
    player().toSeek(target)
    stopTimer = after(CHECK_DELAY, () => distanceTo(target) > 2 && retry(target, RETRIES))
  }

  return { seek, cancel }
}
