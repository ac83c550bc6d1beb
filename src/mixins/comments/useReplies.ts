import { watch } from 'vue'
import type { PublishComment } from '@contract/posts/interactions'
import type { CommentActions } from './useCommentActions'
import { useCommentList } from './useCommentList'

/** The replies of a comment, oldest first. When it gains one, those shown are loaded again, and that one. */
export function useReplies(comment: () => PublishComment, actions: CommentActions, size: number) {
  const replies = useCommentList(actions.targetOf(comment()), size)

  watch(
    () => comment().commentCount,
    async () => {
      const shown = replies.items.value.length
      await replies.refresh()
      if (shown && shown % size === 0) await replies.loadMore()
    },
  )
  return replies
}
