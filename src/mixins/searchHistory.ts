import { ref } from 'vue'
import { readJson } from '@/shell/network'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { withQuery } from '@/utils/searchHistory'

const MAX_ENTRIES = 10

/** The list is stored as a JSON string; an invalid value counts as empty. */
function readHistory(key: string) {
  const stored = getStorage<unknown>(key)
  const list = typeof stored === 'string' ? readJson(stored) : stored
  return Array.isArray(list) ? list.map(String) : []
}

/** The latest searches, newest first, stored under `key`. A longer list from elsewhere keeps its length. */
export function useSearchHistory(key: string) {
  const searchHistory = ref(readHistory(key))

  function save(list: string[]) {
    searchHistory.value = list
    setStorage(key, JSON.stringify(list))
  }

  return {
    searchHistory,
    addToHistory: (query: string) =>
      save(withQuery(searchHistory.value, query, Math.max(MAX_ENTRIES, searchHistory.value.length))),
    removeFromHistory: (position: number) => save(searchHistory.value.toSpliced(position, 1)),
    clearHistory() {
      searchHistory.value = []
      removeStorage(key)
    },
  }
}
