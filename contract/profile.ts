import { data, endpoint } from './endpoint'
import { oneOf, optionalText, text } from './fields'

export interface OwnProfile {
  userCode: string
  nickname: string
  icon: string
  phoneNumber: string
  phoneChangeTime: string
  email: string
  isVip: string
  isSchoolAdmin: string
}

export interface OtherUserSocialInfo {
  auserCode: string
  nickName: string
  icon: string
  isSchoolAdminValue: string
  sex: string
  introduce: string
  /** From the viewer's side: "-1" none, "0" following, "1" mutual, "2" follower. */
  relationStatus: string
  /** The number of fans. */
  followeeUserCodeCount: number
}

export default {
  'POST /userSocialInfoController/getUserSocialInfo': endpoint({}, data<OwnProfile>()),
  /** By user code, phone number or nickname. Without a session, only the owner of the number may look. */
  'POST /userSocialInfoController/getOtherUserSocialInfoTwo': endpoint(
    { otherUserCode: text(), myUserCode: optionalText(), certifiedType: optionalText() },
    data<OtherUserSocialInfo>(),
    { open: true },
  ),
  'POST /userSocialInfoController/logUserClick': endpoint(
    { featureName: text(), parentID: optionalText(), remark: optionalText() },
    data(),
  ),
  /** A footprint: `type` 1 with a course's id, 2 with a user's code. */
  'POST /addLookHistory': endpoint({ type: oneOf('1', '2'), value: text() }, data()),
  'GET /userSocialInfoController/GetparentID': endpoint({ remark: text() }, data<{ parentID: number }[]>()),
}
