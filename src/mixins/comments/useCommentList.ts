/*
 * Pages through comments and filters them twice: entries that are deleted or not displayed are
 * dropped as a page loads, those of blocked users when `items` is computed. The paged list
 * therefore still holds the blocked users' entries.
 */
import { computed } from 'vue'
import { rememberAvatar } from '@/common/avatar/avatarAddresses'
import { endArrivedDrafts } from '@/common/comments/drafts'
import { getComments } from '@/interface/posts/interactions'
import { usePagedList } from '@/mixins/pagedList'
import { useBlockStore } from '@/store/modules/blocks'
import type { PublishComment } from '@contract/posts/interactions'
import type { Target } from '@contract/posts/targets'

/**
 * `Number` accepts flags sent as numbers or as numeric strings. A missing comment fails the first
 * test, so its `isDeleted` is never read.
 */
const isDisplayed = (comment: PublishComment) => Number(comment?.isDisplayed) === 1 && !Number(comment.isDeleted)

export const isShown = (comment: PublishComment) => isDisplayed(comment) && !useBlockStore().isBlocked(comment.userCode)

/** A work's comments or a comment's replies. Hidden entries count towards a full page; `total` is the work's. */
export function useCommentList(target: Target, size: number, onRequest?: (request: Promise<unknown>) => void) {
  const list = usePagedList({
    size,
    keyOf: (comment: PublishComment) => comment.id,
    async load(page) {
      const request = getComments(target, page, size)
      onRequest?.(request)
      const data = await request
      if (!data) return undefined
      const entries = data.PublishEntityList ?? []
      endArrivedDrafts(entries.flatMap((comment) => [comment, ...(comment.childrenList ?? [])]))
      // With a size of 10, ten entries of which three are hidden give seven items, yet the page
      // does not count as the last.
      const items = entries.filter(isDisplayed)
      for (const { userCode, userIcon } of items) rememberAvatar(userCode, userIcon)
      return {
        items,
        isLast: entries.length < size,
        total: Number(data.commentCount) || 0,
      }
    },
  })
  return { ...list, items: computed(() => list.items.value.filter(isShown)) }
}
