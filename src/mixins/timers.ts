import { onScopeDispose } from 'vue'

/** Timers that are cleared on unmount; one that a late reply starts afterwards never runs. Both functions return a cancel function. */
export function useTimers() {
  const running = new Set<ReturnType<typeof setTimeout>>()

  const stop = (timer: ReturnType<typeof setTimeout>) => {
    clearTimeout(timer)
    running.delete(timer)
  }
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
    running.forEach(stop)
  })

  function track(timer: ReturnType<typeof setTimeout>) {
    running.add(timer)
    if (isDisposed) stop(timer)
    return () => stop(timer)
  }

  return {
    after(delay: number, run: () => void) {
      const timer = setTimeout(() => {
        running.delete(timer)
        run()
      }, delay)
      return track(timer)
    },
    every: (interval: number, run: () => void) => track(setInterval(run, interval)),
  }
}
