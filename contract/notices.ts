import { data, endpoint } from './endpoint'
import { integer, optionalText, paging } from './fields'

export interface ExamOfMessage {
  examinationName?: string
  startTime?: string
  /** In minutes. */
  totalTime?: number
  bigcategoryIDName?: string
  specialIDName?: string
  studentList?: { examinationUserCode: string; studentMarkSum?: number }[]
}

export interface SystemMessage {
  id: number
  messageType: number
  /** The group, under either name. */
  parentID?: number | string
  bigMessageType?: number
  messageContent?: string
  creatTime: string
  /** Days until the account expires. */
  remindTime?: number
  phone?: string
  artExamination?: ExamOfMessage
}

export interface UnreadMessageCounts {
  /** The system's notices, which the side menu's badges show. */
  sumCount: number
  totalMsgCount: number
  likeMsgCount: number
  userMsgCount: number
  commentMsgCount: number
}

export default {
  'POST /queryAllMsgCount': endpoint({}, data<UnreadMessageCounts>()),
  /** With `type` 1 only the unread ones. */
  'POST /queryExaminationUserMsg': endpoint(
    { ...paging, type: optionalText() },
    data<{ artExaminationAideMsgList: SystemMessage[] }>(),
  ),
  /** Marks a group read. */
  'POST /setTypeMessageRead': endpoint({ type: integer() }, data()),
}
