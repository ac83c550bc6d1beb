import { onKeyStroke } from '@vueuse/core'
import { topOverlay } from '@/shell/overlays'
import { usePage } from '@/shell/page'

/** Keys that work while nothing covers the page. A focused button keeps its space bar. */
export function usePageKeys(handlers: Record<string, () => unknown>) {
  const { isShown } = usePage()
  onKeyStroke(Object.keys(handlers), (event) => {
    const isTaken = event.key === ' ' && (event.target as Element).closest('button')
    if (!isShown.value || topOverlay.value || isTaken || event.repeat) return
    event.preventDefault()
    handlers[event.key]!()
  })
}
