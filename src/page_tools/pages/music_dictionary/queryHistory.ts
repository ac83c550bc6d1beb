/*
 * Adds a query to the stored history. A stored value that is not an array counts as empty, and
 * storage errors are logged, not thrown.
 */
import { getStorage, setStorage } from '@/shell/storage'
import { withQuery } from '@/utils/searchHistory'

const KEY = 'musicDictionarySearchHistory'
const MAX_ENTRIES = 20

export function saveQuery(query: string) {
  try {
    const history = getStorage<unknown>(KEY)
    setStorage(KEY, withQuery(Array.isArray(history) ? history : [], query, MAX_ENTRIES))
  } catch (error) {
    console.error('保存搜索历史失败:', error)
  }
}
