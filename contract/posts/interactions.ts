import * as v from 'valibot'
import { data, endpoint } from '../endpoint'
import { filledText, integer, list, optional, optionalText, pageNumber, pageSize, paging, text } from '../fields'
import { MAX_REPORT_REASON } from './limits'

export interface MentionEntry {
  mentionedUserCode: string
  /** As written after "@" in the text. */
  mentionedNickname: string
}

export interface Person {
  userCode: string
  nickname: string
  userIcon: string
  isSchoolAdmin: string
}

export interface PublishComment extends Omit<Person, 'nickname'> {
  id: number
  nickName: string
  content: string
  rDate: string
  /** The writer's region at that time; empty if unknown. */
  location: string
  likeCount: number
  isPublishLike: number
  /** The number of its replies. */
  commentCount: number
  /** The user answered. */
  publishORCommentUserCode: string
  publishORCommentNickname: string
  aiyList: MentionEntry[]
  isDisplayed: number
  isDeleted: number
  /** For its writer: the key of the attempt that sent it. */
  requestKey?: string
  /** The first replies of a top-level comment. */
  childrenList: PublishComment[]
  userAI: string
  publishORCommentUserAI: string
}

export interface LikeState {
  isPublishLike: number
  likeCount: number
}

export const mentionList = v.nullish(list(v.object({ mentionedUserCode: text(), mentionedNickname: text() }), 100), [])

const id = optional(integer())
/** Callers spell this field in two ways. */
const workId = { publishId: id, publishID: id }
/** The server knows a target's author itself and never reads this. */
const authorCode = optionalText()

/** For posts, courses and their comments; `targets.ts` has the type codes. */
export default {
  /** Comments newest first, replies oldest first. `commentCount` counts all of the work's, replies included. */
  'POST /Publish/ListComment': endpoint(
    {
      valueID: integer(),
      type: text(),
      commentType: id,
      fromCommentId: id,
      pageIndex: pageNumber,
      pageSize: pageSize(),
    },
    data<{ PublishEntityList: PublishComment[]; commentCount: number }>(),
  ),
  /** A reply names its thread's top-level comment and the user answered. Yields the new comment. */
  'POST /Publish/pendComment': endpoint(
    {
      ...workId,
      content: filledText(500, '评论内容不能为空'),
      fromCommentID: id,
      commentType: integer(),
      publishORCommentUserCode: optionalText(),
      aiyList: mentionList,
    },
    data<PublishComment>(),
    { once: true },
  ),
  /** `isLiked` is the wanted state; without it a like is taken back, or given. */
  'POST /Publish/SaveLike': endpoint(
    {
      ...workId,
      likeId: id,
      likeID: id,
      likeType: integer(),
      commentType: id,
      PublishORLikeUserCode: authorCode,
      isLiked: v.optional(v.boolean()),
    },
    data<LikeState>(),
  ),
  'POST /Publish/ListPublishLike': endpoint(
    { ...paging, id: integer(), likeType: integer() },
    data<{ likenoRead: number; PublishEntityLikeList: Person[] }>(),
  ),
  'POST /Publish/SaveShare': endpoint(
    { publishID: integer(), commentType: integer(), publishORShareUserCode: authorCode },
    data(),
  ),
  /** Each person once; `sharenoRead` counts every share. */
  'POST /Publish/ListPublishShare': endpoint(
    { ...paging, id: integer(), commentType: integer() },
    data<{ sharenoRead: number; PublishEntityShareList: Person[] }>(),
  ),
  /** Another report on the same work or comment replaces the reason of the first. */
  'POST /Report/SaveReport': endpoint(
    {
      reportType: integer(),
      reportTypeBigID: integer(),
      reportTypeSmallID: id,
      reportContent: optionalText(2000),
      reportDescription: v.pipe(
        filledText(10_000, '请输入举报原因'),
        v.maxLength(MAX_REPORT_REASON, `举报原因最多${MAX_REPORT_REASON}字`),
      ),
      reportedUserCode: authorCode,
      reportedUserName: optionalText(),
      reporterUserName: optionalText(),
    },
    data(),
  ),
}
