import { ref } from 'vue'
import { useTimers } from '../timers'

/** Computed from the start time, so that time spent in the background counts too. */
export function useElapsedSeconds(startedAt: number = Date.now()) {
  const elapsed = () => Math.floor((Date.now() - startedAt) / 1000)
  const seconds = ref(elapsed())
  const stop = useTimers().every(1000, () => (seconds.value = elapsed()))
  return { startedAt, seconds, stop }
}
