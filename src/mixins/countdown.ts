import { ref } from 'vue'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { useTimers } from './timers'

interface CountdownRecord {
  endTime: number
  phoneNumber?: string
}

const LENGTH = 60

/**
 * Whole seconds until the next code may be sent. With a key the countdown survives leaving the page, as long as it
 * is opened again for the same number.
 */
export function useCountdown(key?: string, ownNumber: () => string | undefined = () => undefined) {
  const seconds = ref(0)
  const { every } = useTimers()
  let halt = () => {}

  /** Lets the next page start fresh; here the seconds run on. */
  const forget = () => key && removeStorage(key)

  function stop() {
    halt()
    seconds.value = 0
    forget()
  }

  function runUntil(endTime: number) {
    const tick = () => {
      seconds.value = Math.ceil((endTime - Date.now()) / 1000)
      if (seconds.value <= 0) stop()
    }
    halt()
    halt = every(1000, tick)
    tick()
  }

  function start() {
    const record: CountdownRecord = { endTime: Date.now() + LENGTH * 1000, phoneNumber: ownNumber() }
    if (key) setStorage(key, record)
    runUntil(record.endTime)
  }

  const kept = key && getStorage<CountdownRecord>(key)
  if (kept && kept.endTime > Date.now() && kept.phoneNumber === ownNumber()) runUntil(kept.endTime)
  else forget()

  return { seconds, start, stop, forget }
}
