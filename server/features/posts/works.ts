import { and, eq, type Column } from 'drizzle-orm'
import { targetKinds, type Target, type WorkType } from '@contract/posts/targets'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { comments } from './tables'

/** What likes, comments, shares and reports need to know of a post or course. */
interface Work {
  author: string
  /** The picture that notices show. */
  image: string
}

/** Yields nothing for a work that the viewer may not see. */
type FindWork = (id: number, viewer: string) => Work | undefined

const finders = new Map<WorkType, FindWork>()

export const defineWork = (workType: WorkType, find: FindWork) => void finders.set(workType, find)

/** The kind that a request's type code stands for; `commentType` yields the work's. */
export const kindByCode = (field: 'likeType' | 'commentType' | 'reportType' | 'listType', code: number | string) =>
  Object.values(targetKinds).find((kind) => kind[field] === code) ?? refuse('类型不正确')

export const commentById = (id = 0) =>
  db.select().from(comments).where(eq(comments.id, id)).get() ?? refuse('评论不存在或已被删除', 202)

/** Refuses a target that is gone or hidden. The author of a comment is its writer. */
export function requireTarget({ workType, workId, commentId }: Target, viewer: string): Work {
  const work = finders.get(workType)?.(workId, viewer) ?? refuse('内容不存在或已被删除', 202)
  if (commentId === undefined) return work
  const comment = commentById(commentId)
  if (comment.workType !== workType || comment.workId !== workId) refuse('评论不存在或已被删除', 202)
  return { ...work, author: comment.userCode }
}

export const isOnWork = (table: Record<'workType' | 'workId', Column>, { workType, workId }: Target) =>
  and(eq(table.workType, workType), eq(table.workId, workId))

export const isOnTarget = (table: Record<'workType' | 'workId' | 'commentId', Column>, target: Target) =>
  and(isOnWork(table, target), eq(table.commentId, target.commentId ?? 0))
