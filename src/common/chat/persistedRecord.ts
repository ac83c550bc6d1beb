import { onScopeDispose, shallowRef, watch } from 'vue'
import { isAppShown } from '@/shell/launch'
import { setStorage } from '@/shell/storage'

const DELAY = 500

/** Batches writes. A scheduled one runs early when the app goes to the background or the scope is disposed. */
export function batchedSave(write: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isDisposed = false

  function flush() {
    if (!timer) return
    clearTimeout(timer)
    timer = undefined
    write()
  }

  function schedule() {
    if (!isDisposed) timer ??= setTimeout(flush, DELAY)
  }

  watch(isAppShown, flush, { flush: 'sync' })
  onScopeDispose(() => {
    flush()
    isDisposed = true
  })
  return { schedule, flush }
}

/** A ref persisted to storage. */
export function persistedRecord<T>(key: string, initial: Record<string, T>) {
  const record = shallowRef(initial)
  watch(record, batchedSave(() => setStorage(key, record.value)).schedule, { flush: 'sync' })
  return record
}
