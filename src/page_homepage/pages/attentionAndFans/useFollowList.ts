/*
 * Loads a follow list page by page and reloads it whenever the filter changes. For the user's own
 * list, it also passes the relations to the follow store, marks new fans as read and refreshes
 * when the store's revision changes.
 */
import { watch, type Ref } from 'vue'
import { fetchUnreadCount } from '@/common/notices/unreadMessage'
import {
  getFollowList,
  markFansRead,
  type FollowEntry,
  type FollowFilter,
  type FollowListType,
} from '@/interface/follows'
import { usePagedList } from '@/mixins/pagedList'
import { useFollowStore } from '@/store/modules/follows'

const PAGE_SIZE = 10
const MAX_PAGE_SIZE = 100

export interface FollowListOptions {
  type: FollowListType
  owner: string
  isOwn: boolean
  /** The first page holds all of them. */
  newFans: number
}

/** One of the two lists; another sort or filter starts it anew. */
export function useFollowList({ type, owner, isOwn, newFans }: FollowListOptions, filter: Ref<FollowFilter>) {
  const follows = useFollowStore()

  function takeOwn(entries: FollowEntry[]) {
    for (const { userCode, relation } of entries) follows.learn(userCode, relation)
    if (entries.some(({ isRead }) => Number(isRead) === 0)) {
      // The unread count is fetched after the marking has succeeded, or it could still include
      // these fans.
      markFansRead().then(fetchUnreadCount, (error) => console.error('无法标记为已读:', error))
    }
  }

  const list = usePagedList({
    keyOf: ({ id }: FollowEntry) => id,
    async load(page) {
      // With 25 new fans the first page asks for 35 entries; with 250 it stops at 100. Later pages
      // ask for 10.
      const size = Math.min(PAGE_SIZE + (page === 1 ? newFans : 0), MAX_PAGE_SIZE)
      const items = await getFollowList(type, owner, filter.value, page, size)
      if (items && isOwn) takeOwn(items)
      // Fewer entries than asked for mean the end; a missing answer is passed on as it is.
      return items && { items, isLast: items.length < size }
    },
  })
  watch(filter, () => list.reload(), { immediate: true })
  if (isOwn) watch(() => follows.revision, list.refresh)
  return list
}
