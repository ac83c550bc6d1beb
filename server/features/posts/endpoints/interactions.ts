/*
 * Handles comments, likes, shares and reports on posts and courses. Each handler turns the app's
 * type code and ids into a target and passes it to requireTarget before it reads or writes
 * anything for it. Writing handlers then store a row, and comments and likes also notify the
 * people concerned. Comments, likes and shares count towards the daily tasks, under a subject that
 * decides what counts as the same thing.
 */
import { and, desc, eq, max, type SQL } from 'drizzle-orm'
import contract from '@contract/posts/interactions'
import type { Target } from '@contract/posts/targets'
import { MINUTE, now } from '../../../kernel/clock'
import { countRows, db } from '../../../kernel/database'
import { implement, offsetOf, ok } from '../../../kernel/endpoint'
import { defineLimit, spendLimits } from '../../../kernel/limits'
import { requestKeyOf } from '../../../kernel/repeatedRequests'
import { countMentions, notify, withdrawLikeNotice } from '../../notices/interactions'
import { countForTask } from '../../points/tasks'
import { profileOf } from '../../profile/profiles'
import { commentRecordOf, hasReplied, listComments } from '../comments'
import { countsOf, likeStateOf } from '../counts'
import { mentionsOf, personOf } from '../people'
import { comments, likes, reports, shares } from '../tables'
import { commentById, isOnTarget, isOnWork, kindByCode, requireTarget } from '../works'

/** One every five seconds, for ten minutes. */
const commentsByUser = defineLimit(120, 10 * MINUTE)

/**
 * The comment id is dropped for kinds that are not comments, so an id sent along by mistake cannot
 * change what is meant.
 */
const targetOf = ({ workType, isComment }: ReturnType<typeof kindByCode>, workId = 0, commentId = 0): Target =>
  isComment ? { workType, workId, commentId } : { workType, workId }

/** For lists, which name a comment without its work. */
const listedTarget = (kind: ReturnType<typeof kindByCode>, id: number) =>
  targetOf(kind, kind.isComment ? commentById(id).workId : id, id)

/** Each person once, the latest first. */
const listPeople = (table: typeof likes | typeof shares, condition: SQL | undefined, page: number, size: number) =>
  db
    .select({ userCode: table.userCode })
    .from(table)
    .where(condition)
    .groupBy(table.userCode)
    .orderBy(desc(max(table.createdAt)))
    .limit(size)
    .offset(offsetOf(page, size))
    .all()
    .map(({ userCode }) => personOf(userCode))

export default implement(contract, {
  'POST /Publish/ListComment': ({ fields: { type, valueID, pageIndex, pageSize }, user: { userCode } }) => {
    // For a comment type valueID is the comment's own id, and its work is looked up from it. The
    // list then holds that comment's replies.
    const target = listedTarget(kindByCode('listType', type), valueID)
    requireTarget(target, userCode)
    // The count is for the whole work with all replies, even when the list shows a single thread.
    return ok({
      PublishEntityList: listComments(target, userCode, pageIndex, pageSize),
      commentCount: countsOf(target, userCode).commentCount,
    })
  },

  'POST /Publish/pendComment': ({ fields, user: { userCode }, request }) => {
    const { content, fromCommentID, publishORCommentUserCode: named } = fields
    const work = targetOf(kindByCode('commentType', fields.commentType), fields.publishID ?? fields.publishId)
    // Keeps threads at two levels. Answering comment 7, which has parentId 0, gives 7, and
    // answering reply 12 inside that thread gives 7 as well. Without fromCommentID it is 0, a
    // comment on the work itself.
    const parentId = fromCommentID ? commentById(fromCommentID).parentId || fromCommentID : 0
    const parent = parentId ? { ...work, commentId: parentId } : work
    const { author, image } = requireTarget(parent, userCode)
    // The app may name whom it answers, but the name counts only if that person has replied in
    // this thread. Otherwise the answer goes to the writer of the thread's first comment, or to
    // the work's author when there is no thread.
    const answeredUser = parentId && hasReplied(parent, named) ? named : author
    const mentions = mentionsOf(content, fields.aiyList)
    // Spent only after the target has been checked, so a request that fails there does not use up
    // the allowance.
    spendLimits([commentsByUser(userCode)], '评论过于频繁')
    countMentions(userCode, mentions)
    // Copied into the comment, so a later change of the profile does not alter where older
    // comments say they were written.
    const location = profileOf(userCode).ipRegion
    const requestKey = requestKeyOf(request.headers['idempotency-key'])
    // The stored row is returned because the notices and the task subject need its new id.
    const comment = db
      .insert(comments)
      .values({ ...work, userCode, content, mentions, parentId, answeredUser, location, requestKey, createdAt: now() })
      .returning()
      .get()

    const notice = { ...work, actor: userCode, commentId: comment.id, parentCommentId: parentId, content, image }
    notify({ ...notice, kind: 'comment', userCode: answeredUser })
    // An answer to a mention belongs in the comment's thread, where its writer is told of it.
    const mention = { ...notice, kind: 'mention', parentCommentId: parentId || comment.id } as const
    // The answered person already gets the comment notice and is not told twice.
    for (const { mentionedUserCode } of mentions)
      if (mentionedUserCode !== answeredUser) notify({ ...mention, userCode: mentionedUserCode })
    // The comment's id makes each comment a new subject. Likes share this task but use JSON as
    // their subject, so the two cannot collide.
    countForTask(userCode, 'react', `comment ${comment.id}`)
    return ok(commentRecordOf(comment, userCode), '评论成功')
  },

  'POST /Publish/SaveLike': ({ fields, user: { userCode } }) => {
    const kind = kindByCode('likeType', fields.likeType)
    const target = targetOf(kind, fields.publishId ?? fields.publishID, fields.likeId ?? fields.likeID)
    const { author, image } = requireTarget(target, userCode)
    const isOwnLike = and(isOnTarget(likes, target), eq(likes.userCode, userCode))
    const hasLiked = countRows(likes, isOwnLike) > 0
    // An explicit isLiked makes repeated requests harmless, while leaving it out toggles the
    // current state.
    const isLiked = fields.isLiked ?? !hasLiked
    // If the wanted state already holds, neither branch runs: no second row, notice or task count.
    if (hasLiked && !isLiked) {
      db.delete(likes).where(isOwnLike).run()
      withdrawLikeNotice(target, userCode)
    } else if (isLiked && !hasLiked) {
      db.insert(likes)
        .values({ ...target, userCode, createdAt: now() })
        .run()
      notify({ ...target, kind: 'like', userCode: author, actor: userCode, image })
      // The same target gives the same text, so liking again after unliking does not count twice
      // in a day.
      countForTask(userCode, 'react', JSON.stringify(target))
    }
    return ok(likeStateOf(target, userCode))
  },

  'POST /Publish/ListPublishLike': ({ fields: { id, likeType, page, size }, user: { userCode } }) => {
    const target = listedTarget(kindByCode('likeType', likeType), id)
    requireTarget(target, userCode)
    return ok({
      likenoRead: likeStateOf(target, userCode).likeCount,
      PublishEntityLikeList: listPeople(likes, isOnTarget(likes, target), page, size),
    })
  },

  'POST /Publish/SaveShare': ({ fields, user: { userCode } }) => {
    const work = targetOf(kindByCode('commentType', fields.commentType), fields.publishID)
    requireTarget(work, userCode)
    // Each share adds a row, even from the same person. Someone who shares a post three times
    // raises its count by 3, appears once in the list of people and moves the task on by one.
    db.insert(shares)
      .values({ ...work, userCode, createdAt: now() })
      .run()
    countForTask(userCode, 'share', JSON.stringify(work))
    return ok()
  },

  'POST /Publish/ListPublishShare': ({ fields: { id, commentType, page, size }, user: { userCode } }) => {
    const work = targetOf(kindByCode('commentType', commentType), id)
    requireTarget(work, userCode)
    return ok({
      sharenoRead: countsOf(work, userCode).shareCount,
      PublishEntityShareList: listPeople(shares, isOnWork(shares, work), page, size),
    })
  },

  'POST /Report/SaveReport': ({ fields, user: { userCode } }) => {
    const target = targetOf(
      kindByCode('reportType', fields.reportType),
      fields.reportTypeBigID,
      fields.reportTypeSmallID,
    )
    requireTarget(target, userCode)
    const report = { reason: fields.reportDescription, createdAt: now() }
    // A second report by the same person on the same target replaces the reason and time of the
    // first instead of adding a row.
    db.insert(reports)
      .values({ ...target, userCode, ...report })
      .onConflictDoUpdate({
        target: [reports.workType, reports.workId, reports.commentId, reports.userCode],
        set: report,
      })
      .run()
    return ok(undefined, '举报成功')
  },
})
