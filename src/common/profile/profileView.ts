/*
 * Turns the server's profile into the values a user's home shows, with a wording for most of those
 * that are missing. The formatters below serve the address, the share text and the titles of
 * recommended teachers, whose order of preference differs from that of a home.
 */
import { Identity } from '@contract/identities'
import type { OtherUserSocialInfo, TeacherSuggestion } from '@contract/profile'
import { creativeFieldsOf, formatCreativeFields, shortRegion } from './profileTexts'

/**
 * Compares text, so a numeric identity has to be converted first, as toProfileView does.
 */
export const isOrdinaryUser = (identity: string) => ['101', '99'].includes(identity)

function titleOf({ creativeContent, professionOneName }: OtherUserSocialInfo) {
  const fields = creativeFieldsOf(creativeContent)
  // A readable list wins even when it is empty, and then the title is empty too.
  return fields ? formatCreativeFields(fields) : (professionOneName ?? '')
}

/** What a user's home shows. */
export const toProfileView = (profile: OtherUserSocialInfo) => ({
  userId: String(profile.auserCode),
  username: profile.nickName || '未设置昵称',
  avatar: profile.icon,
  isSchoolAdminValue: String(profile.isSchoolAdminValue ?? ''),
  address: profile.adress,
  title: titleOf(profile),
  following: profile.followerUserCodeCount || 0,
  followers: profile.followeeUserCodeCount || 0,
  backgroundImg: profile.backgroundImg,
  introduce: profile.introduce,
  birthday: profile.birthday || '暂无生日',
  sex: profile.sex,
  school: profile.school || '暂无学校',
  major: profile.major || '暂无专业',
  relationStatus: profile.relationStatus,
  ipLocation: profile.userIP || '未知',
})

export type ProfileViewInfo = ReturnType<typeof toProfileView>

export function formatAddress(address?: string) {
  if (!address) return '未设置地址'
  // Without a hyphen the address stays as it is: shortRegion drops the last part, which would
  // leave nothing of "上海".
  return address.includes('-') ? shortRegion(address) : address
}

/**
 * Empty texts are passed over as well, so an empty list of fields leads on to the type name,
 * unlike in titleOf.
 */
export const formatTeacherTitle = (teacher: Partial<TeacherSuggestion>) =>
  teacher.professionOneName ||
  formatCreativeFields(creativeFieldsOf(teacher.creativeContent)?.slice(0, 2)) ||
  teacher.ProfessionalTypeName ||
  '未设置职业信息'

export const shareSummaryOf = ({ introduce, isSchoolAdminValue }: ProfileViewInfo) =>
  introduce || (isSchoolAdminValue === Identity.teacher ? '一起来看看TA的主页都有些什么吧!' : '开启你的艺术冒险之旅')
