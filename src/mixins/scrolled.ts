import { ref } from 'vue'
import { onPageScroll } from '@/shell/page'

/** Whether the page is scrolled by more than `distance` pixels. */
export function useScrolledPast(distance: number) {
  const isPast = ref(false)
  onPageScroll((top) => {
    isPast.value = top > distance
  })
  return isPast
}
