import { ref } from 'vue'
import { deleteSearchHistory, getSearchHistory } from '@/interface/search'
import { useSearchHistory } from '@/mixins/searchHistory'
import { showModal, showToast } from '@/shell/feedback'
import { withLoading } from '@/utils/request'

const MAX_SHOWN = 30

/** The history that the server keeps for the account; the copy on the phone stands in when it can't be asked. */
export function useAccountHistory() {
  const { searchHistory, addToHistory, clearHistory } = useSearchHistory('searchHistory')
  const isLoaded = ref(false)
  const searchedMeanwhile: string[] = []

  async function loadSearchHistory() {
    const newestFirst = await getSearchHistory().then(
      (list) => [...searchedMeanwhile, ...list.toReversed()],
      (error) => {
        console.error('获取搜索历史失败:', error)
        return searchHistory.value
      },
    )
    searchHistory.value = [...new Set(newestFirst)].filter((entry) => entry?.trim()).slice(0, MAX_SHOWN)
    isLoaded.value = true
  }

  function saveSearchHistory(text: string) {
    if (!isLoaded.value) searchedMeanwhile.unshift(text.trim())
    addToHistory(text.trim())
  }

  /** The server is asked again, because it also keeps entries that have dropped out of the list. */
  async function deleteAll() {
    const entries = new Set([...searchHistory.value, ...(await getSearchHistory())])
    const replies = await Promise.all([...entries].map(deleteSearchHistory))
    if (replies.includes(undefined)) return
    clearHistory()
    showToast('删除成功', { icon: 'success' })
  }

  async function confirmClearHistory() {
    if (!(await showModal({ title: '提示', content: '确定要清空所有搜索记录吗？', showCancel: true }))) return
    await withLoading('删除中...', deleteAll).catch((error) => {
      console.error('删除搜索历史失败:', error)
      showToast('删除失败，请重试')
    })
  }

  void loadSearchHistory()
  return { searchHistory, isLoaded, saveSearchHistory, confirmClearHistory }
}
