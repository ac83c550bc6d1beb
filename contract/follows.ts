import { data, endpoint } from './endpoint'
import { list, oneOf, optional, paging, text } from './fields'

export interface MutualFollower {
  id: number
  followeeUserCode: string
  followerUserCode: string
  name?: string
  nickName: string
  userIcon: string
  isSchoolAdmin: string
  /** 0 one-way, 1 mutual. */
  relationStatus: number
  isRead: number
}

const userCodes = list(text(), 1000)

export default {
  /** `type` 2 lists whom the user follows, 1 the fans; `order` 1 is oldest first; `isSchoolAdmin` 2 teachers, 1 others. */
  'POST /user/getMutualFollowers': endpoint(
    {
      ...paging,
      followerUserCode: text(),
      type: oneOf('1', '2'),
      order: optional(oneOf('0', '1')),
      isSchoolAdmin: optional(oneOf('0', '1', '2')),
    },
    data<{ mutualFollowersnList: MutualFollower[] }>(),
  ),
  /** `type` 1 follows, 2 unfollows. */
  'POST /user/updateFollowStatus': endpoint({ followeeUserCode: text(), type: oneOf('1', '2') }, data()),
  /** Blocks the first and unblocks the second; yields everybody whom the user now has blocked. */
  'POST /user/updateBlockedUsers': endpoint({ blocked: userCodes, unblocked: userCodes }, data<string[]>()),
  'POST /user/UpdateFollowIsRead': endpoint({}, data()),
}
