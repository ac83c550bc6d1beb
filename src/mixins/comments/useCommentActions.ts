import { shallowReactive } from 'vue'
import { report } from '@/common/comments/report'
import { toggleLike } from '@/common/posts/likes'
import type { AuthoredTarget } from '@/interface/posts/interactions'
import { showActionSheet } from '@/shell/feedback'
import type { LikeState, PublishComment } from '@contract/posts/interactions'

/** Where a comment goes. For a reply, `commentId` is the thread's top-level comment and `name` the user answered. */
export interface Recipient extends AuthoredTarget {
  name?: string
}

export type CommentActions = ReturnType<typeof useCommentActions>

/** What can be done with the comments of one work. Likes are kept by id, since a comment may show in two places. */
export function useCommentActions(work: AuthoredTarget, write: (recipient: Recipient) => void, likeFailure?: string) {
  const likes = shallowReactive(new Map<number, LikeState>())
  const targetOf = ({ id, userCode }: PublishComment) => ({ ...work, commentId: id, author: userCode })
  const likeStateOf = (comment: PublishComment): LikeState => likes.get(comment.id) ?? comment

  return {
    targetOf,
    likeStateOf,
    async like(comment: PublishComment) {
      const isKnown = likes.has(comment.id)
      const show = (state: LikeState) => likes.set(comment.id, state)
      const isDone = await toggleLike(targetOf(comment), likeStateOf(comment), show, likeFailure)
      // The comment, loaded again, tells what has become of a like whose answer was lost.
      if (!isDone && !isKnown) likes.delete(comment.id)
    },
    reply: (comment: PublishComment, parent = comment) =>
      write({ ...targetOf(comment), commentId: parent.id, name: comment.nickName }),
    async offerReport(comment: PublishComment) {
      if ((await showActionSheet(['举报'])) === 0)
        await report(targetOf(comment), { content: comment.content, authorName: comment.nickName })
    },
  }
}
