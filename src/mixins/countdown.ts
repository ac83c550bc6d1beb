import { ref } from 'vue'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { useTimers } from './timers'

interface CountdownRecord {
  endTime: number
  phoneNumber?: string
}

const DURATION_SECONDS = 60

/**
 * Whole seconds until the next code may be sent. With a key the countdown survives leaving the page, as long as it
 * is opened again for the same number.
 */
export function useCountdown(key?: string, ownNumber: () => string | undefined = () => undefined) {
  const seconds = ref(0)
  const { every } = useTimers()
  let cancelTimer = () => {}

  /** Clears the stored countdown without stopping the running one. */
  const forget = () => key && removeStorage(key)

  function stop() {
    cancelTimer()
    seconds.value = 0
    forget()
  }

  function runUntil(endTime: number) {
    const tick = () => {
      seconds.value = Math.ceil((endTime - Date.now()) / 1000)
      if (seconds.value <= 0) stop()
    }
    cancelTimer()
    cancelTimer = every(1000, tick)
    tick()
  }

  function start() {
    const record: CountdownRecord = { endTime: Date.now() + DURATION_SECONDS * 1000, phoneNumber: ownNumber() }
    if (key) setStorage(key, record)
    runUntil(record.endTime)
  }

  const saved = key && getStorage<CountdownRecord>(key)
  if (saved && saved.endTime > Date.now() && saved.phoneNumber === ownNumber()) runUntil(saved.endTime)
  else forget()

  return { seconds, start, stop, forget }
}
