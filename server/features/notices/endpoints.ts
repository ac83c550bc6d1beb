/*
 * Serves a user's notices, which come from two tables: system messages, and interactions such as
 * likes and comments. Counting, listing and marking read share the same conditions, so a badge and
 * its list agree on what belongs to the user. New fans are counted through the follow graph
 * instead. System messages about exams are completed with exam details when they are listed or
 * opened.
 */
import { and, desc, eq, type SQL } from 'drizzle-orm'
import contract, { type SystemMessage } from '@contract/notices'
import { LIKE_NOTICES, messageGroups } from '@contract/notices/systemMessageTypes'
import { localTime } from '../../kernel/clock'
import { countRows, db } from '../../kernel/database'
import { implement, offsetOf, ok, refuse } from '../../kernel/endpoint'
import { examOfNotice, examWithPeople } from '../exams/noticeExams'
import { countNewFans } from '../follows/graph'
import { commentNoticeOf, isCommentOf, isLikeOf, likeNoticeOf, listInteractions } from './interactions'
import { interactions, systemMessages } from './tables'
import './testSetters'

type MessageRow = typeof systemMessages.$inferSelect
type NoticeTable = typeof systemMessages | typeof interactions

/**
 * As text, because it is compared strictly with the type sent in the request.
 */
const LIKES = `${LIKE_NOTICES}`

/**
 * Each query for system messages goes through this, so the id of another user's message matches
 * nothing. Without a further condition it covers all of the user's messages.
 */
const isMessageOf = (userCode: string, condition?: SQL) => and(eq(systemMessages.userCode, userCode), condition)

const countUnread = (table: NoticeTable, condition: SQL | undefined) =>
  countRows(table, and(condition, eq(table.isRead, false)))

/**
 * Touches only rows that are still unread, and answers with success even when nothing matched.
 */
function markRead(table: NoticeTable, condition: SQL | undefined) {
  db.update(table)
    .set({ isRead: true })
    .where(and(condition, eq(table.isRead, false)))
    .run()
  return ok()
}

const noticeCounts = (userCode: string) => ({
  likeMsgCount: countUnread(interactions, isLikeOf(userCode)),
  commentMsgCount: countUnread(interactions, isCommentOf(userCode)),
  userMsgCount: countNewFans(userCode),
})

/**
 * The examinees are taken out of the details before the rest is sent. The details are spread last,
 * so a field of theirs would replace one of the same name.
 */
function messageOf({ id, messageType, bigMessageType, createdAt, isRead, details }: MessageRow): SystemMessage {
  const { examinees: _examinees, ...shown } = details
  return { id, messageType, bigMessageType, creatTime: localTime(createdAt), isRead: Number(isRead), ...shown }
}

export default implement(contract, {
  'POST /queryAllMsgCount': ({ user: { userCode } }) => {
    // The total is summed after the system messages have joined the counts: 1 like, 2 comments, no
    // new fans and 3 system messages make 6.
    const counts = { ...noticeCounts(userCode), sumCount: countUnread(systemMessages, isMessageOf(userCode)) }
    return ok({ ...counts, totalMsgCount: Object.values(counts).reduce((total, one) => total + one) })
  },
  'POST /queryMsgCount': ({ user: { userCode } }) => {
    // Here only the exam group of the system messages is counted, and no total is given.
    const isExamNotice = isMessageOf(userCode, eq(systemMessages.bigMessageType, messageGroups.exam))
    return ok({ ...noticeCounts(userCode), examMsgCount: countUnread(systemMessages, isExamNotice) })
  },

  'POST /queryExaminationUserMsg': ({ fields: { page, size, type }, user }) => {
    // Type '1' asks for the unread ones, any other value for all. The id decides between messages
    // of the same time, so that pages don't overlap or skip any of them.
    const rows = db
      .select()
      .from(systemMessages)
      .where(isMessageOf(user.userCode, type === '1' ? eq(systemMessages.isRead, false) : undefined))
      .orderBy(desc(systemMessages.createdAt), desc(systemMessages.id))
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    return ok({ artExaminationAideMsgList: rows.map((row) => ({ ...messageOf(row), ...examOfNotice(row) })) })
  },
  'POST /queryExaminationUserMsgOne': ({ fields, user }) => {
    const isMeant = isMessageOf(user.userCode, eq(systemMessages.id, fields.recordID))
    // A deleted message and one of another user are refused with the same words.
    const row = db.select().from(systemMessages).where(isMeant).get() ?? refuse('通知已不存在，考试可能已被删除', 202)
    return ok({ ...messageOf(row), ...examWithPeople(row) })
  },
  'POST /setTypeMessageRead': ({ fields, user }) =>
    markRead(systemMessages, isMessageOf(user.userCode, eq(systemMessages.bigMessageType, fields.type))),
  'POST /setMessageRead': ({ fields, user }) =>
    markRead(systemMessages, isMessageOf(user.userCode, eq(systemMessages.id, fields.recordID))),

  'POST /queryPublishUserMsg': ({ fields: { page, size, messageType }, user: { userCode } }) =>
    ok({
      PublishEntityLikeList:
        messageType === LIKES ? listInteractions(isLikeOf(userCode), page, size).map(likeNoticeOf) : [],
      PublishEntityCommentList:
        messageType === LIKES ? [] : listInteractions(isCommentOf(userCode), page, size).map(commentNoticeOf),
    }),
  'POST /user/UpdateFollowIsReadType': ({ fields, user }) =>
    markRead(interactions, (fields.type === LIKES ? isLikeOf : isCommentOf)(user.userCode)),
})
