import { getStorage, setStorage } from '@/shell/storage'
import { withQuery } from '@/utils/searchHistory'

const KEY = 'musicDictionarySearchHistory'
const LONGEST = 20

export function keepQuery(query: string) {
  try {
    const history = getStorage<unknown>(KEY)
    setStorage(KEY, withQuery(Array.isArray(history) ? history : [], query, LONGEST))
  } catch (error) {
    console.error('保存搜索历史失败:', error)
  }
}
