/*
 * Stores and lists the notices that one user's likes, comments and mentions cause for another.
 * Other features write through notify and withdraw or mark notices by their target; the notice
 * endpoints read through the conditions and the list query, then shape each row for the app. Both
 * conditions leave out blocked people, so blocking hides notices without deleting them and
 * unblocking brings them back.
 */
import { and, desc, eq, ne, type SQL } from 'drizzle-orm'
import type { CommentNotice, Interaction, LikeNotice } from '@contract/notices'
import { kindOf, type Target } from '@contract/posts/targets'
import { nameOf } from '../../kernel/accounts'
import { HOUR, localTime, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { offsetOf } from '../../kernel/endpoint'
import { defineLimit, spendLimits, type Counter } from '../../kernel/limits'
import { accounts } from '../../kernel/tables'
import { isNotBlocked } from '../follows/blocks'
import { relationStatusOf } from '../follows/graph'
import { likeStateOf } from '../posts/counts'
import { isOnTarget, isOnWork } from '../posts/works'
import { interactions } from './tables'

/**
 * The time may be given by the caller; otherwise notify uses the present.
 */
type NewInteraction = Omit<typeof interactions.$inferInsert, 'createdAt'> & { createdAt?: number }
type Row = ReturnType<typeof listInteractions>[number]

/** More people than anybody names by hand. */
const mentionsByUser = defineLimit(300, HOUR)

/** Refuses the text that names too many, so that nothing is published whose people can't be told. */
export const countMentions = (actor: string, { length }: unknown[]) =>
  spendLimits(Array<Counter>(length).fill(mentionsByUser(actor)), '提到的人过多')

/** Tells a user of a like, a comment or a mention; nobody is told of their own. */
export function notify(interaction: NewInteraction) {
  // Checked here, so callers needn't compare the two users themselves.
  if (interaction.actor === interaction.userCode) return
  db.insert(interactions)
    .values({ createdAt: now(), ...interaction })
    .run()
}

/**
 * Removes only this actor's like on this target; likes of others and the actor's comments stay.
 */
export const withdrawLikeNotice = (target: Target, actor: string) =>
  db
    .delete(interactions)
    .where(and(isOnTarget(interactions, target), eq(interactions.kind, 'like'), eq(interactions.actor, actor)))
    .run()

/** Its notices stay in the lists, without its picture and marked as leading nowhere. */
export const markWorkDeleted = (work: Target) =>
  db.update(interactions).set({ isDeleted: true, image: '' }).where(isOnWork(interactions, work)).run()

/** A badge counts what its list shows, so both ask by these. */
const isNoticeOf = (userCode: string, isKind: SQL) =>
  and(eq(interactions.userCode, userCode), isKind, isNotBlocked(userCode, interactions.actor))

export const isLikeOf = (userCode: string) => isNoticeOf(userCode, eq(interactions.kind, 'like'))

/**
 * Everything that isn't a like counts as a comment, mentions included, so no kind falls between
 * the two lists.
 */
export const isCommentOf = (userCode: string) => isNoticeOf(userCode, ne(interactions.kind, 'like'))

/**
 * The join supplies the actor's account, which the record builders need beside the notice. The id
 * orders notices of the same time, which keeps the pages stable.
 */
export const listInteractions = (condition: ReturnType<typeof isLikeOf>, page: number, size: number) =>
  db
    .select()
    .from(interactions)
    .innerJoin(accounts, eq(accounts.userCode, interactions.actor))
    .where(condition)
    .orderBy(desc(interactions.createdAt), desc(interactions.id))
    .limit(size)
    .offset(offsetOf(page, size))
    .all()

/**
 * Translates the follow graph's status into the code sent with a notice: -1 becomes 0 and 0
 * becomes 3, while 1 and 2 stay as they are.
 */
const relationCodes = { '-1': 0, 0: 3, 1: 1, 2: 2 }

/**
 * The fields shared by both kinds of notice. The relation is asked from the notified user towards
 * the actor, not the other way round.
 */
const interactionOf = ({ interactions: notice, accounts: actor }: Row): Interaction => ({
  noticeID: notice.id,
  userCode: actor.userCode,
  isSchoolAdmin: actor.identity,
  relationStatus: relationCodes[relationStatusOf(notice.userCode, actor.userCode)],
  rDate: localTime(notice.createdAt),
  image: notice.image,
  publishID: notice.workId,
  isRead: notice.isRead ? '1' : '0',
  isDeleted: Number(notice.isDeleted),
})

/**
 * The name is spelled nickname here but nickName in a comment notice; each follows its own
 * contract type.
 */
export function likeNoticeOf(row: Row): LikeNotice {
  return {
    ...interactionOf(row),
    nickname: nameOf(row.accounts.userCode),
    likeType: kindOf(row.interactions).likeType,
  }
}

export function commentNoticeOf(row: Row): CommentNotice {
  // This userCode is the notified user's, so the like state below tells whether the reader has
  // liked it, not the author. The id sent is the comment's; the notice's own goes out as noticeID.
  const { kind, userCode, commentId, parentCommentId, content } = row.interactions
  return {
    ...interactionOf(row),
    id: commentId,
    nickName: nameOf(row.accounts.userCode),
    content,
    isType: kind === 'mention' ? 1 : 2,
    commentType: kindOf(row.interactions).commentType,
    fromCommentID: parentCommentId,
    isPublishLike: likeStateOf(row.interactions, userCode).isPublishLike,
  }
}
