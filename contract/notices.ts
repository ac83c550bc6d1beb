import { data, endpoint } from './endpoint'
import { integer, oneOf, optionalText, paging } from './fields'
import { COMMENT_NOTICES, LIKE_NOTICES } from './notices/systemMessageTypes'

interface PersonOfMessage {
  examinationUserCode: string
  examinationNickName?: string
  /** 1 once the video is handed in. */
  fileState?: number
  /** -1 until scored. */
  studentMarkSum?: number
}

export interface ExamOfMessage {
  id: number
  examinationName: string
  /** The organiser. */
  name?: string
  nickName: string
  userIcon: string
  badge?: string
  roomCode: string
  startTime: string
  endTime: string
  /** In minutes. */
  totalTime: number
  bigcategoryIDName: string
  specialIDName: string
  /** 1001: the notice is for a judge. */
  certifiedType?: number | string
  /** In a list: the reader, or for a judge the first of those whom the notice is about. Later all examinees. */
  studentList?: PersonOfMessage[]
  /** Comes only with the opened notice. */
  artExaminationUserTeacherLists?: PersonOfMessage[]
}

/** What only some types of system message carry. */
export interface MessageDetails {
  /** A refusal's reason, the user's ordinal number, or the whole text. */
  messageContent?: string
  /** The reader's role in the exam: 2 or 1001 for a judge. */
  isCertifiedType?: number | string
  /** Days until the account expires. */
  remindTime?: number
  phone?: string
  /** An exchange code. */
  valve?: string
  couseInfo?: {
    title: string
    bigcategoryIDName: string
    specialIDName: string
    introduce: string
    label: string
    isPublish: number
  }
  artExamination?: ExamOfMessage
  /** How many examinees a judge's notice is about, as it was when it was sent. */
  examineeCount?: number
}

export interface SystemMessage extends MessageDetails {
  id: number
  /** A number of `systemMessageTypes`. */
  messageType: number
  /** The group, under either name: a number of `messageGroups`. */
  parentID?: number | string
  bigMessageType: number
  creatTime: string
  isRead: number
}

interface NoticeCounts {
  likeMsgCount: number
  userMsgCount: number
  commentMsgCount: number
}

export interface UnreadMessageCounts extends NoticeCounts {
  /** The system's notices, which the side menu's badges show. */
  sumCount: number
  totalMsgCount: number
}

export interface Interaction {
  noticeID: number
  userCode: string
  isSchoolAdmin: string
  /** 1 mutual, 2 follows the reader, 3 followed by the reader, 0 none. */
  relationStatus: number
  rDate: string
  image: string
  /** The post or course. */
  publishID: number
  isRead: '0' | '1'
  isDeleted: number
}

export interface LikeNotice extends Interaction {
  nickname: string
  /** 1 a post, 2 a post's comment, 3 a course, 4 a course's comment. */
  likeType: number
}

export interface CommentNotice extends Interaction {
  /** The comment's. */
  id: number
  nickName: string
  content: string
  /** 1 a mention in a post, 2 a comment. */
  isType: number
  /** 1 under a post, 2 under a course. */
  commentType: number
  fromCommentID: number
  isPublishLike: number
}

const interactionType = oneOf(`${LIKE_NOTICES}`, `${COMMENT_NOTICES}`)

export default {
  'POST /queryAllMsgCount': endpoint({}, data<UnreadMessageCounts>()),
  'POST /queryMsgCount': endpoint({}, data<NoticeCounts & { examMsgCount: number }>()),
  /** With `type` 1 only the unread ones. */
  'POST /queryExaminationUserMsg': endpoint(
    { ...paging, type: optionalText() },
    data<{ artExaminationAideMsgList: SystemMessage[] }>(),
  ),
  /** One notice, with everybody in its exam. */
  'POST /queryExaminationUserMsgOne': endpoint({ recordID: integer() }, data<SystemMessage>()),
  /** Marks a group read. */
  'POST /setTypeMessageRead': endpoint({ type: integer() }, data()),
  'POST /setMessageRead': endpoint({ recordID: integer() }, data()),
  'POST /queryPublishUserMsg': endpoint(
    { ...paging, messageType: interactionType, type: optionalText() },
    data<{ PublishEntityLikeList: LikeNotice[]; PublishEntityCommentList: CommentNotice[] }>(),
  ),
  'POST /user/UpdateFollowIsReadType': endpoint({ type: interactionType }, data()),
}
