import { sendRequest } from '@/utils/request'

/** How many notices of the server are unread. */
export interface UnreadMessageCounts {
  /** What the side menu's badges show. */
  sumCount?: number
  totalMsgCount?: number
  likeMsgCount?: number
  userMsgCount?: number
  commentMsgCount?: number
}

export const queryAllMsgCount = () =>
  sendRequest<UnreadMessageCounts>({ url: '/queryAllMsgCount', method: 'POST', isQuiet: true })
