import { getStorage, setStorage } from '@/shell/storage'
import { withQuery } from '@/utils/searchHistory'

const storageKey = 'musicDictionarySearchHistory'
const longest = 20

export function keepQuery(query: string) {
  try {
    const history = getStorage<unknown>(storageKey)
    setStorage(storageKey, withQuery(Array.isArray(history) ? history : [], query, longest))
  } catch (error) {
    console.error('保存搜索历史失败:', error)
  }
}
