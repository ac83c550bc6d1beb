import { onScopeDispose, ref } from 'vue'
import { useLoaded } from '@/mixins/loaded'
import { showToast } from '@/shell/feedback'
import { errorText } from '@/utils/errorText'

/** A `useLoaded` that starts at once and toasts `failure`. `reason` is the back end's own, such as a missing right. */
export function useReportedLoad<Data>(load: () => Promise<Data | undefined>, failure: string) {
  const reason = ref<string>()
  let isOpen = true
  onScopeDispose(() => (isOpen = false))

  const loaded = useLoaded(() =>
    load().catch((error) => {
      console.error(`${failure}:`, error)
      reason.value = errorText(error, '') || undefined
      if (isOpen) showToast(failure)
      return null
    }),
  )
  void loaded.reload()
  return { ...loaded, reason }
}
