import { ref } from 'vue'
import { useTimers } from './timers'

const BLUR_DELAY = 200

/** Delays the blur of a search box so that the layout doesn't shift before a tap below it lands. */
export function useSearchFocus() {
  const isSearchFocused = ref(false)
  const { after } = useTimers()
  let cancelBlur = () => {}

  return {
    isSearchFocused,
    focus() {
      cancelBlur()
      isSearchFocused.value = true
    },
    blur() {
      cancelBlur = after(BLUR_DELAY, () => {
        isSearchFocused.value = false
      })
    },
  }
}
