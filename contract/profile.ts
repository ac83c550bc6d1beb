import * as v from 'valibot'
import type { CreativeField } from './creator/application'
import { body, data, endpoint } from './endpoint'
import { filledText, integer, oneOf, optionalText, paging, text } from './fields'
import { MAX_INTRODUCTION_LENGTH, MAX_NICKNAME_LENGTH } from './profile/limits'

/** What a user tells about themselves; a text is empty until it is set. */
interface PersonalDetails {
  /** "男" or "女". */
  sex: string
  /** "YYYY/MM/DD". */
  birthday: string
  /** Province, city and district, joined by "-". */
  adress: string
  school: string
  introduce: string
}

export interface OwnProfile extends PersonalDetails {
  userCode: string
  nickname: string
  icon: string
  phoneNumber: string
  phoneChangeTime: string
  email: string
  isVip: string
  isSchoolAdmin: string
  professionalName: string
  /** "0" while the profile is under review. */
  status: string
}

export interface OtherUserSocialInfo extends PersonalDetails {
  auserCode: string
  nickName: string
  icon: string
  isSchoolAdminValue: string
  /** From the viewer's side: "-1" none, "0" following, "1" mutual, "2" follower. */
  relationStatus: string
  /** The number of fans. */
  followeeUserCodeCount: number
  /** How many users this one follows. */
  followerUserCodeCount: number
  major: string
  backgroundImg: string
  /** The region that the user's phone last reported. */
  userIP: string
  /** The certification direction of an approved teacher. */
  professionOneName: string
  /** A list or its JSON text; empty text for anybody but an approved teacher. */
  creativeContent: CreativeField[] | string
  registTime: string
}

export interface TeacherSuggestion extends Pick<OtherUserSocialInfo, 'professionOneName' | 'creativeContent'> {
  userCode: string
  nickname: string
  isSchoolAdmin: string
  ProfessionalTypeName: string
  /** "1" when the viewer follows the teacher. */
  isFollow: string
}

interface Footprint {
  id: number
  /** The course's id or the user's code. */
  value: string
  updateTime: string
}

export interface CourseFootprint extends Footprint {
  title: string
  introduce: string
  coverName: string
  videoTime: number
  viewCounts: number
}

export interface UserFootprint extends Footprint {
  nickName: string
  isSchoolAdmin: string
}

/** Either of them: the app lists them alike. */
export type LookHistoryItem = Footprint & Partial<CourseFootprint & UserFootprint>

const nickname = v.pipe(
  filledText(1000, '请填写昵称'),
  v.maxLength(MAX_NICKNAME_LENGTH, `昵称不能超过${MAX_NICKNAME_LENGTH}个字`),
)
/** 1 a course, 2 a user. */
const footprintType = oneOf('1', '2')

export default {
  'POST /userSocialInfoController/getUserSocialInfo': endpoint({}, data<OwnProfile>()),
  /**
   * By user code, by nickname, or by phone number, which only its owner may do, after an SMS check of purpose "3".
   * Who is found by nickname or number comes without personal details.
   */
  'POST /userSocialInfoController/getOtherUserSocialInfoTwo': endpoint(
    { otherUserCode: text(), myUserCode: optionalText(), certifiedType: optionalText() },
    data<OtherUserSocialInfo>(),
    { open: true },
  ),
  /** At most `backNub` teachers. */
  'POST /api/CertifiedController/teacherRecommendList': endpoint(
    { backNub: integer(1, 50) },
    data<{ list: TeacherSuggestion[] }>(),
  ),
  /** Code 202 when somebody else has it. */
  'POST /user/checkUserNickname': endpoint({ nickname }, data()),
  /** Other fields of the profile may come along; they change nothing. */
  'POST /user/setUserSocialInfo': endpoint(
    {
      nickname,
      sex: oneOf('男', '女'),
      birthday: filledText(32, '请选择出生年月日'),
      adress: filledText(64, '请选择所在地'),
      introduce: optionalText(MAX_INTRODUCTION_LENGTH, `介绍不能超过${MAX_INTRODUCTION_LENGTH}个字`),
    },
    data<{ icon: string }>(),
  ),
  'POST /user/UpdateUserBackgroundImg': endpoint({}, data<string>(), { upload: true, maxBytes: 20 * 1024 ** 2 }),
  'POST /userSocialInfoController/updateUserIP': endpoint({ ipAddress: filledText(32) }, data()),
  /** Stands in for a geolocation service. */
  'GET /json/': endpoint({ lang: optionalText() }, body<{ status: string; country: string; regionName: string }>(), {
    open: true,
  }),
  'POST /userSocialInfoController/logUserClick': endpoint(
    { featureName: text(), parentID: optionalText(), remark: optionalText() },
    data(),
  ),
  'POST /addLookHistory': endpoint({ type: footprintType, value: text() }, data()),
  'POST /listLookHistory': endpoint({ type: footprintType, ...paging }, data<(CourseFootprint | UserFootprint)[]>()),
  'POST /deleteLookHistory': endpoint({ type: footprintType, id: integer() }, data()),
  'GET /userSocialInfoController/GetparentID': endpoint({ remark: text() }, data<{ parentID: number }[]>()),
}
