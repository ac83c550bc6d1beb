/*
 * Sends likes, comments, shares and reports on a work or a comment, and reads comments, likers and
 * sharers. A target carries the ids, and `kindOf` turns it into the type codes that each address
 * expects, so callers don't handle those codes. The writes also need the target's author, while
 * the reads do without.
 */
import type { Attempt } from '@/utils/attempt'
import { $submitForm, dataOf, recordOf, sendRequest } from '@/utils/request'
import type { MentionEntry } from '@contract/posts/interactions'
import { kindOf, type Target } from '@contract/posts/targets'

/** `author` wrote the target: the comment where there is one, else the work. */
export interface AuthoredTarget extends Target {
  author: string
}

/** Yields the new state and throws for any code but 200. */
export const saveLike = (target: AuthoredTarget, isLiked: boolean) =>
  dataOf(
    sendRequest({
      url: '/Publish/SaveLike',
      data: {
        publishId: target.workId,
        likeId: target.commentId,
        likeType: kindOf(target).likeType,
        commentType: kindOf(target).commentType,
        PublishORLikeUserCode: target.author,
        isLiked,
      },
      isQuiet: true,
    }),
  )

/** A work's comments, or a comment's replies. */
export async function getComments(target: Target, pageIndex: number, pageSize: number) {
  const { listType: type, commentType } = kindOf(target)
  // A comment id of 0 counts as no comment because of `||`: `commentId` 0 with `workId` 15 asks
  // for the comments of `'15'`. The id is sent as text.
  const valueID = String(target.commentId || target.workId)
  const reply = await sendRequest({
    url: '/Publish/ListComment',
    data: { valueID, type, commentType, pageIndex, pageSize },
    isQuiet: true,
  })
  // Tested before unpacking, so that the server's own message reaches the caller. A missing reply
  // passes this check.
  if (reply && reply.code !== 200) throw new Error(reply.msg || reply.message || '评论加载失败')
  // The reply is already awaited for the check above, so it is wrapped in a promise again for
  // `recordOf`.
  const page = await recordOf(Promise.resolve(reply))
  // A missing or null list passes and the page is returned without one; only some other value that
  // is no array throws. Callers still have to allow for an absent list.
  if (!Array.isArray(page?.PublishEntityList ?? [])) throw new Error('处理评论数据失败')
  return page
}

/** For a reply, `commentId` is the thread's top-level comment and `author` the user answered. */
export const saveComment = (target: AuthoredTarget, content: string, aiyList: MentionEntry[], attempt: Attempt) =>
  sendRequest({
    url: '/Publish/pendComment',
    data: {
      publishID: target.workId,
      content: content.trim(),
      fromCommentID: target.commentId ?? 0,
      commentType: kindOf(target).commentType,
      publishORCommentUserCode: target.author,
      aiyList,
    },
    attempt,
    isQuiet: true,
  })

export const saveShare = (work: AuthoredTarget) =>
  sendRequest({
    url: '/Publish/SaveShare',
    data: { publishID: work.workId, commentType: kindOf(work).commentType, publishORShareUserCode: work.author },
    isQuiet: true,
  })

interface Report {
  reportContent: string
  reportDescription: string
  reportedUserName: string
  reporterUserName: string
}

/**
 * For a report without a comment, `reportTypeSmallID` depends on the work: a course 15 repeats its
 * id as 15, other works send 0. With a comment, its id is used for both.
 */
export const saveReport = (target: AuthoredTarget, report: Report) =>
  sendRequest({
    url: '/Report/SaveReport',
    data: {
      reportType: kindOf(target).reportType,
      reportTypeBigID: target.workId,
      reportTypeSmallID: target.commentId ?? (target.workType === 'course' ? target.workId : 0),
      reportedUserCode: target.author,
      ...report,
    },
    isQuiet: true,
  })

/**
 * Likers and sharers are requested as this single page, with no request for a second one.
 */
const PEOPLE_PAGE = { page: 1, size: 99 }

export const getLikers = (work: Target) =>
  recordOf(
    $submitForm('/Publish/ListPublishLike', { id: work.workId, likeType: kindOf(work).likeType, ...PEOPLE_PAGE }),
    'PublishEntityLikeList',
  )

/**
 * Selects by `commentType`, whereas the likers are selected by `likeType`.
 */
export const getSharers = (work: Target) =>
  recordOf(
    $submitForm('/Publish/ListPublishShare', {
      id: work.workId,
      commentType: kindOf(work).commentType,
      ...PEOPLE_PAGE,
    }),
    'PublishEntityShareList',
  )
