/*
 * Keeps the recent searches in a ref and in storage. Additions, removals and clearing all pass
 * through save, which updates both, so the two hold the same list.
 */
import { ref } from 'vue'
import { showModal } from '@/shell/feedback'
import { readJson } from '@/shell/network'
import { getStorage, setStorage } from '@/shell/storage'
import { withQuery } from '@/utils/searchHistory'

const KEY = 'musicDictionary_searchHistory'
const MAX_ENTRIES = 10

/** The list is stored as a JSON string; an invalid value counts as empty. */
function loadSearchHistory() {
  const stored = getStorage<unknown>(KEY)
  const list = typeof stored === 'string' ? readJson(stored) : stored
  // Entries are turned into strings, whatever the stored array contains.
  return Array.isArray(list) ? list.map(String) : []
}

export function useSearchHistory() {
  const searchHistory = ref(loadSearchHistory())

  function save(list: string[]) {
    searchHistory.value = list
    setStorage(KEY, JSON.stringify(list))
  }

  return {
    searchHistory,
    addToHistory: (query: string) => save(withQuery(searchHistory.value, query, MAX_ENTRIES)),
    // Works on a copy, leaving the current array untouched until save replaces it.
    removeFromHistory: (position: number) => save(searchHistory.value.toSpliced(position, 1)),
    async clearHistory() {
      // Without a confirmation the history stays as it is.
      if (await showModal({ title: '提示', content: '确定要清空所有搜索历史吗？', showCancel: true })) save([])
    },
  }
}
