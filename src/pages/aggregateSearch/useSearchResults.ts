/*
 * Runs searches and keeps their rows in a paged list. `start` records the request as the latest
 * and reloads; `load` fetches each page for it and drops replies that a newer search has
 * overtaken. Follow relations found in the rows go to the follow store, and posts by blocked
 * authors are filtered out on display.
 */
import { computed, ref } from 'vue'
import { search, type SearchRequest } from '@/interface/search'
import { usePagedList } from '@/mixins/pagedList'
import { showToast } from '@/shell/feedback'
import { useBlockStore } from '@/store/modules/blocks'
import { useFollowStore } from '@/store/modules/follows'
import { rowsOf, type ResultRow } from './searchKinds'

/** The rows of the latest search. When it fails, those of an earlier search in the same tab stay. */
export function useSearchResults() {
  const follows = useFollowStore()
  const blocks = useBlockStore()
  const isSearching = ref(false)
  let latest: SearchRequest

  const list = usePagedList<ResultRow>({ load, keyOf: ({ key }) => key })

  async function load(page: number) {
    // Requests are compared by identity, so each search needs an object of its own, even for the
    // same text.
    const request = latest
    const reply = await search(request, page).catch((error) => {
      console.error('搜索失败:', error)
      if (request === latest) showToast(page === 1 ? '搜索失败，请重试' : '加载更多失败，请重试')
      throw error
    })
    if (!reply || request !== latest) return undefined
    const items = rowsOf(reply, request.category)
    for (const { item } of items) if ('relation' in item) follows.learn(item.userCode, item.relation)
    // The overview comes as a single page.
    return { items, isLast: request.category === 'all' || !reply.hasMore }
  }

  async function start(request: SearchRequest) {
    const isSameTab = request.category === latest?.category
    latest = request
    isSearching.value = true
    await list.reload(isSameTab)
    // An overtaken search must not end the busy state of its successor.
    if (request === latest) isSearching.value = false
  }

  // Filtered in a computed value, so blocking an author can hide rows without a new search.
  const isBlockedPost = ({ item }: ResultRow) => 'postAuthor' in item && blocks.isBlocked(item.postAuthor)
  const items = computed(() => list.items.value.filter((row) => !isBlockedPost(row)))

  // `items` must follow the spread to replace the unfiltered one of the list.
  return { ...list, items, isSearching, start }
}
