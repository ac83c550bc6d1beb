/*
 * Fetches like and comment notices and marks them read by type. Both lists share one paged request
 * that differs only in the message type, and each notice gains a `relation` translated from its
 * numeric status. The counts are a separate request.
 */
import { $post, $submitForm, dataOf } from '@/utils/request'
import type { Interaction } from '@contract/notices'
import { COMMENT_NOTICES, LIKE_NOTICES } from '@contract/notices/systemMessageTypes'
import type { Relation } from '../follows'

type NoticeType = typeof LIKE_NOTICES | typeof COMMENT_NOTICES

export type WithRelation<Notice> = Notice & { relation: Relation }

/**
 * Not interchangeable with the coding of profiles, where 0 is following. A status missing here
 * becomes `none`: 3 gives `following`, 0 gives `none`.
 */
const relations: Record<number, Relation> = { 1: 'mutual', 2: 'follower', 3: 'following' }

const withRelation = <Notice extends Interaction>(notice: Notice): WithRelation<Notice> => ({
  ...notice,
  relation: relations[notice.relationStatus] ?? 'none',
})

const getPage = (messageType: NoticeType, page: number, size: number) =>
  dataOf($submitForm('/queryPublishUserMsg', { page, size, messageType, type: 0 }))

/**
 * An empty reply is passed on as it is, while data without the list gives an empty array.
 */
export async function getLikeNotices(page: number, size: number) {
  const data = await getPage(LIKE_NOTICES, page, size)
  return data && (data.PublishEntityLikeList ?? []).map(withRelation)
}

export async function getCommentNotices(page: number, size: number) {
  const data = await getPage(COMMENT_NOTICES, page, size)
  return data && (data.PublishEntityCommentList ?? []).map(withRelation)
}

export const markNoticesRead = (type: NoticeType) => $submitForm('/user/UpdateFollowIsReadType', { type })

export const getNoticeCounts = () => dataOf($post('/queryMsgCount'))
