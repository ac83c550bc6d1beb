import { ref } from 'vue'
import { onPageScroll } from '@/shell/page'

/** Whether the page has moved by more than so many pixels. */
export function useScrolledPast(distance: number) {
  const isPast = ref(false)
  onPageScroll((top) => {
    isPast.value = top > distance
  })
  return isPast
}
