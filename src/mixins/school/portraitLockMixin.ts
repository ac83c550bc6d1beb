import { onUnmounted } from 'vue'
import { holdPortrait } from '@/shell/orientation'
import { onPageHide, onPageShow } from '@/shell/page'

/** Keeps the page upright while it is shown. */
export function usePortraitLock() {
  let release: (() => void) | undefined
  function end() {
    release?.()
    release = undefined
  }
  onPageShow(() => (release = holdPortrait()))
  onPageHide(end)
  onUnmounted(end)
}
