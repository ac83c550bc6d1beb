import { saveLike, type AuthoredTarget } from '@/interface/posts/interactions'
import { showToast } from '@/shell/feedback'
import type { LikeState } from '@contract/posts/interactions'

const pending = new Set<string>()

const keyOf = ({ workType, workId, commentId = 0 }: AuthoredTarget) => `${workType}/${workId}/${commentId}`

export const isLikePending = (target: AuthoredTarget) => pending.has(keyOf(target))

/**
 * Likes or unlikes any target: `show` gets the new state at once, then the server's, or the old one unless code 200
 * comes. A tap while the request runs is dropped. Resolves to its success.
 */
export async function toggleLike(
  target: AuthoredTarget,
  { isPublishLike = 1, likeCount = 0 }: LikeState,
  show: (state: LikeState) => void,
  failureText = '点赞失败',
) {
  if (isLikePending(target)) return false
  pending.add(keyOf(target))
  show({ isPublishLike: isPublishLike ? 0 : 1, likeCount: Math.max(0, likeCount + (isPublishLike ? -1 : 1)) })
  try {
    const confirmed = await saveLike(target, !isPublishLike)
    if (typeof confirmed?.likeCount === 'number') show(confirmed)
    return confirmed !== undefined
  } catch {
    show({ isPublishLike, likeCount })
    showToast(failureText)
    return false
  } finally {
    pending.delete(keyOf(target))
  }
}
