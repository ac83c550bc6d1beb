import { watch } from 'vue'
import type { PublishComment } from '@contract/posts/interactions'
import type { CommentActions } from './useCommentActions'
import { useCommentList } from './useCommentList'

/** The replies of a comment, oldest first. When it gains one, as many are loaded again as were shown, and that one. */
export function useReplies(comment: () => PublishComment, actions: CommentActions, size: number) {
  const replies = useCommentList(actions.targetOf(comment()), size)

  watch(
    () => comment().commentCount,
    async () => {
      const pages = Math.ceil((replies.items.value.length + 1) / size)
      await replies.reload(true)
      for (let page = 1; page < pages && replies.state.value === 'ready'; page++) await replies.loadMore()
    },
  )
  return replies
}
