import { watch } from 'vue'
import { createAttempt, randomKey } from '@/utils/attempt'
import { usePageDraft } from './pageDraft'

/**
 * A page's form that survives a reload until it is sent. So does the key of its request: after a lost answer, sending it
 * again does nothing twice.
 */
export function useFormDraft<Fields extends object>() {
  const { draft, save, remove } = usePageDraft<Fields & { requestKey: string }>()
  const requestKey = draft?.requestKey ?? randomKey()
  let isSent = false

  /** Stores the fields now and whenever they change. */
  const keep = (fields: () => Fields) =>
    watch(fields, (entered) => isSent || save({ ...entered, requestKey }), { deep: true, immediate: true })

  function endDraft() {
    isSent = true
    remove()
  }

  return { draft, keep, endDraft, attempt: createAttempt(requestKey) }
}
