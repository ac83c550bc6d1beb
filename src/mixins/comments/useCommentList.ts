import { getComments } from '@/interface/posts/interactions'
import { usePagedList } from '@/mixins/pagedList'
import type { PublishComment } from '@contract/posts/interactions'
import type { Target } from '@contract/posts/targets'

export const isShown = (comment: PublishComment) => Number(comment?.isDisplayed) === 1 && !Number(comment.isDeleted)

/** A work's comments or a comment's replies. Hidden entries count towards a full page; `total` is the work's. */
export const useCommentList = (target: Target, size: number) =>
  usePagedList({
    size,
    keyOf: (comment: PublishComment) => comment.id,
    async load(page) {
      const data = await getComments(target, page, size)
      if (!data) return undefined
      const entries = data.PublishEntityList ?? []
      return { items: entries.filter(isShown), isLast: entries.length < size, total: Number(data.commentCount) || 0 }
    },
  })
