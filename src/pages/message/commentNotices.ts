/*
 * Turns a comment notice into its caption, the work it concerns and the recipient of an answer.
 */
import type { AuthoredTarget } from '@/interface/posts/interactions'
import type { Recipient } from '@/mixins/comments/useCommentActions'
import type { CommentNotice } from '@contract/notices'

const isMention = (notice: CommentNotice) => Number(notice.isType) === 1

export function actionOf(notice: CommentNotice) {
  if (isMention(notice)) return '发布提到了你'
  return Number(notice.fromCommentID) ? '回复了你的评论' : '评论了你的作品'
}

/** The comment of a notice, or the post in which the user was mentioned. */
export const targetOf = (notice: CommentNotice): AuthoredTarget => ({
  workType: Number(notice.commentType) === 1 ? 'post' : 'course',
  workId: notice.publishID,
  commentId: Number(notice.id) || undefined,
  author: notice.userCode,
})

/**
 * The commentId after the spread overrides the target's. A reply with id 40 under comment 12 is
 * answered under 12; a mention in a post has no comment.
 */
export const recipientOf = (notice: CommentNotice): Recipient => ({
  ...targetOf(notice),
  commentId: Number(notice.fromCommentID) || (isMention(notice) ? undefined : notice.id),
  name: notice.nickName,
})
