import { ref } from 'vue'
import { useTimers } from '../timers'

/** Counts the seconds since a moment, also while the app is in the background. */
export function useClock(startedAt: number = Date.now()) {
  const elapsed = () => Math.floor((Date.now() - startedAt) / 1000)
  const seconds = ref(elapsed())
  const stop = useTimers().every(1000, () => (seconds.value = elapsed()))
  return { startedAt, seconds, stop }
}
