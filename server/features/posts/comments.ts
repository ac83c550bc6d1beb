/*
 * Reads comments and turns them into the records the app shows. Threads are two levels deep: a
 * comment on a work has parentId 0, and a reply carries the id of the comment it belongs under. A
 * target without a commentId therefore means the work's own comments, and one with it means that
 * comment's replies. listComments and commentRecordOf call each other to place the first replies
 * inside each comment.
 */
import { and, asc, desc, eq } from 'drizzle-orm'
import type { PublishComment } from '@contract/posts/interactions'
import type { Target } from '@contract/posts/targets'
import { localTime } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { offsetOf } from '../../kernel/endpoint'
import { likeStateOf } from './counts'
import { personOf } from './people'
import { comments } from './tables'
import { isOnWork } from './works'

type Comment = typeof comments.$inferSelect

const INLINE_REPLIES = 3

const isUnder = (target: Target) => and(isOnWork(comments, target), eq(comments.parentId, target.commentId ?? 0))

/** A work's comments newest first, or a comment's replies in the order of the conversation. */
export function listComments(target: Target, viewer: string, page: number, size: number): PublishComment[] {
  const direction = target.commentId ? asc : desc
  // The id settles the order of comments written in the same millisecond, so that pages neither
  // repeat nor skip one.
  return db
    .select()
    .from(comments)
    .where(isUnder(target))
    .orderBy(direction(comments.createdAt), direction(comments.id))
    .limit(size)
    .offset(offsetOf(page, size))
    .all()
    .map((comment) => commentRecordOf(comment, viewer))
}

/**
 * One entry per reply, with repeated writers kept, so the length is also the number of replies.
 */
const replyWriters = (thread: Target) =>
  db
    .select({ userCode: comments.userCode })
    .from(comments)
    .where(isUnder(thread))
    .all()
    .map(({ userCode }) => userCode)

export const hasReplied = (thread: Target, userCode: string) => replyWriters(thread).includes(userCode)

export const forgetWhereCommentsWereWritten = (userCode: string) =>
  db.update(comments).set({ location: '' }).where(eq(comments.userCode, userCode)).run()

/**
 * Builds the record as one viewer sees it: the requestKey is included only for the comment's own
 * writer.
 */
export function commentRecordOf(comment: Comment, viewer: string): PublishComment {
  const { id, workType, workId, parentId, answeredUser } = comment
  const target = { workType, workId, commentId: id }
  const { nickname, ...writer } = personOf(comment.userCode)
  // Replies count as having none of their own, which ends the recursion after one level. A comment
  // with five replies reports 5 and carries the first three.
  const commentCount = parentId ? 0 : replyWriters(target).length
  return {
    id,
    ...writer,
    ...likeStateOf(target, viewer),
    nickName: nickname,
    ...(viewer === comment.userCode && { requestKey: comment.requestKey }),
    content: comment.content,
    aiyList: comment.mentions,
    rDate: localTime(comment.createdAt),
    location: comment.location,
    commentCount,
    childrenList: commentCount ? listComments(target, viewer, 1, INLINE_REPLIES) : [],
    publishORCommentUserCode: answeredUser,
    publishORCommentNickname: personOf(answeredUser).nickname,
    userAI: writer.userCode,
    publishORCommentUserAI: answeredUser,
    isDisplayed: 1,
    isDeleted: 0,
  }
}
