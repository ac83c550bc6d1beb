/*
 * Turns a user's profile into the labelled texts of an introduction, with a dash for whatever is
 * missing, and picks the badge text for an identity.
 */
import { creativeFieldsOf, formatCreativeFields, shortRegion } from '@/common/profile/profileTexts'
import { dayjs } from '@/utils/timeUtils'
import { Identity } from '@contract/identities'
import type { OtherUserSocialInfo } from '@contract/profile'

function calculateArtAge(registTime?: string) {
  // dayjs(undefined) would mean the present moment, so a missing time becomes NaN, which is
  // invalid and gives the dash.
  const registered = dayjs(registTime || NaN)
  if (!registered.isValid()) return '-'
  // Only the years are subtracted: December 2023 seen in January 2024 counts as 1.
  return `${dayjs().year() - registered.year()}年 (${registered.format('YYYY年M月')}注册)`
}

export const baseInfoOf = (profile: Partial<OtherUserSocialInfo>) => ({
  性别: profile.sex || '-',
  认证方向: profile.professionOneName || '-',
  毕业院校: profile.school || '-',
  就读专业: profile.major || '-',
  创作领域: formatCreativeFields(creativeFieldsOf(profile.creativeContent)) || '-',
  所在地: profile.adress ? shortRegion(profile.adress) : '-',
  生日: profile.birthday || '-',
  艺术乐龄: calculateArtAge(profile.registTime),
})

/** Empty for an ordinary user; a missing identity counts as verified. */
export function verifiedTextOf(identity?: string) {
  if (['101', '99'].includes(String(identity))) return ''
  return String(identity) === Identity.teacher ? 'Tolvar艺术教师' : 'Tolvar艺术认证'
}
