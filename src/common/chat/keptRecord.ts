import { onScopeDispose, shallowRef, watch } from 'vue'
import { isAppShown } from '@/shell/launch'
import { setStorage } from '@/shell/storage'

const DELAY = 500

/**
 * A record that is stored whole, and a long one takes its time: so the changes of a moment are saved together, at the
 * latest when the app leaves the foreground or the scope ends.
 */
export function keptRecord<T>(key: string, initial: Record<string, T>) {
  const record = shallowRef(initial)
  let due: ReturnType<typeof setTimeout> | undefined

  function save() {
    if (!due) return
    clearTimeout(due)
    due = undefined
    setStorage(key, record.value)
  }

  watch(record, () => (due ??= setTimeout(save, DELAY)), { flush: 'sync' })
  watch(isAppShown, save, { flush: 'sync' })
  onScopeDispose(save)
  return record
}
