import { ref } from 'vue'
import { useTimers } from './timers'

const LINGERING = 200

/** A search box loses its focus a little late: what is tapped below must not move away under the finger. */
export function useSearchFocus() {
  const isSearchFocused = ref(false)
  const { after } = useTimers()
  let stay = () => {}

  return {
    isSearchFocused,
    focus() {
      stay()
      isSearchFocused.value = true
    },
    blur() {
      stay = after(LINGERING, () => {
        isSearchFocused.value = false
      })
    },
  }
}
