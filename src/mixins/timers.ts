import { onScopeDispose } from 'vue'

/** Timers that are cleared on unmount. Both functions return a cancel function. */
export function useTimers() {
  const running = new Set<ReturnType<typeof setTimeout>>()

  const stop = (timer: ReturnType<typeof setTimeout>) => {
    clearTimeout(timer)
    running.delete(timer)
  }
  onScopeDispose(() => running.forEach(stop))

  return {
    after(delay: number, run: () => void) {
      const timer = setTimeout(() => {
        running.delete(timer)
        run()
      }, delay)
      running.add(timer)
      return () => stop(timer)
    },
    every(interval: number, run: () => void) {
      const timer = setInterval(run, interval)
      running.add(timer)
      return () => stop(timer)
    },
  }
}
