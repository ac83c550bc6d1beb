import { ok, type Endpoints } from '../kernel/endpoint'
import { perUser } from '../kernel/state'

/** `sumCount` counts the system's notices, the others what people did. */
const unread = perUser('unreadNotices', () => ({ sumCount: 2, likeMsgCount: 2, userMsgCount: 1, commentMsgCount: 1 }))

export default {
  'POST /queryAllMsgCount': ({ user }) => {
    const counts = unread.of(user.userCode)
    return ok({ totalMsgCount: Object.values(counts).reduce((total, count) => total + count, 0), ...counts })
  },
} satisfies Endpoints
