/*
 * Counts likes, comments and shares of a work. The queries are prepared once when the module
 * loads, and each call only binds its ids to the placeholders.
 */
import { and, count, eq, sql } from 'drizzle-orm'
import type { LikeState } from '@contract/posts/interactions'
import type { Target } from '@contract/posts/targets'
import { db } from '../../kernel/database'
import { comments, likes, shares } from './tables'

const isOnGivenWork = (table: typeof likes | typeof comments | typeof shares) =>
  and(eq(table.workType, sql.placeholder('workType')), eq(table.workId, sql.placeholder('workId')))

const countOnWork = (table: typeof comments | typeof shares) =>
  db.select({ total: count() }).from(table).where(isOnGivenWork(table)).prepare()

/**
 * Replies are included, since the condition does not look at parentId.
 */
const commentTotal = countOnWork(comments)
const shareTotal = countOnWork(shares)
/**
 * The comparison gives 1 for the viewer's own like and 0 for others, so its maximum tells whether
 * the viewer is among them. Without likes the maximum is null, which becomes 0. An aggregate
 * without grouping returns one row in either case.
 */
const likeState = db
  .select({
    likeCount: count(),
    isPublishLike: sql<number>`coalesce(max(${likes.userCode} = ${sql.placeholder('viewer')}), 0)`,
  })
  .from(likes)
  .where(and(isOnGivenWork(likes), eq(likes.commentId, sql.placeholder('commentId'))))
  .prepare()

/**
 * A like of the work itself is looked up under commentId 0, which keeps it apart from likes of its
 * comments.
 */
export const likeStateOf = ({ workType, workId, commentId = 0 }: Target, viewer: string): LikeState =>
  likeState.get({ workType, workId, commentId, viewer })!

/** The counts that the record of a post or course carries. */
export const countsOf = ({ workType, workId }: Target, viewer: string) => ({
  ...likeStateOf({ workType, workId }, viewer),
  commentCount: commentTotal.get({ workType, workId })!.total,
  shareCount: shareTotal.get({ workType, workId })!.total,
})
