import { onScopeDispose, shallowRef, watch } from 'vue'
import { isAppShown } from '@/shell/launch'
import { setStorage } from '@/shell/storage'

const DELAY = 500

/**
 * A ref persisted to storage. Serialising a large record is slow, so writes are batched; they are flushed when the app
 * goes to the background or the scope is disposed.
 */
export function persistedRecord<T>(key: string, initial: Record<string, T>) {
  const record = shallowRef(initial)
  let saveTimer: ReturnType<typeof setTimeout> | undefined

  function save() {
    if (!saveTimer) return
    clearTimeout(saveTimer)
    saveTimer = undefined
    setStorage(key, record.value)
  }

  watch(record, () => (saveTimer ??= setTimeout(save, DELAY)), { flush: 'sync' })
  watch(isAppShown, save, { flush: 'sync' })
  onScopeDispose(save)
  return record
}
