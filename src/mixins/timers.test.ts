/*
 * Checks with fake time that disposing of the scope ends a running interval and also silences a
 * timer started afterwards.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { effectScope } from 'vue'
import { useTimers } from './timers'

it('no timer outlives its page, not even one started after the page has closed', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const [scope, run] = [effectScope(), vi.fn()]
  const { after, every } = scope.run(useTimers)!
  every(10, run)
  vi.advanceTimersByTime(10)
  scope.stop()
  // Stands for a late reply. The single expected call is the interval's at 10 ms, before the scope
  // stopped.
  after(10, run)
  vi.advanceTimersByTime(100)
  expect(run).toHaveBeenCalledOnce()
})
