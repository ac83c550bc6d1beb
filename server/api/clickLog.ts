import { ok, type Endpoints } from '../kernel/endpoint'

/** Section names, as the app sends them, and their ids. */
const sections = ['推荐', '探索', '学习', '消息', '我的', '精选', '课程', '活动', '考试', '刷题']

export default {
  'POST /userSocialInfoController/logUserClick': () => ok(),
  'GET /userSocialInfoController/GetparentID': ({ query }) => {
    const parentID = sections.indexOf(query.remark ?? '') + 1
    return ok(parentID ? [{ parentID }] : [])
  },
} satisfies Endpoints
