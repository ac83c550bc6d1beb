import { ref, watch, type Ref } from 'vue'
import { getSearchSuggestions } from '@/interface/search'
import { useTimers } from '@/mixins/timers'
import { cleanText } from './suggestionTexts'

const TYPING_PAUSE = 200

/** Suggestions for the latest text of the field. */
export function useSuggestions(keyword: Ref<string>) {
  const suggestions = ref<string[]>([])
  const { after } = useTimers()
  let cancel = () => {}

  function dismiss() {
    cancel()
    suggestions.value = []
  }

  function schedule(text: string) {
    if (!text.trim()) return dismiss()
    cancel()
    let isCancelled = false
    const stopTimer = after(TYPING_PAUSE, async () => {
      const found = await getSearchSuggestions(text.trim()).catch((error) => console.error('获取搜索建议失败:', error))
      if (!isCancelled) suggestions.value = [...new Set((found ?? []).map(cleanText))].filter(Boolean)
    })
    cancel = () => {
      isCancelled = true
      stopTimer()
    }
  }

  // Synchronous, so that whoever fills the field and searches at once can dismiss what that has scheduled.
  watch(keyword, schedule, { flush: 'sync' })
  return { suggestions, dismiss }
}
