import { $post } from '@/utils/request'

export interface OtherUserSocialInfo {
  nickName?: string
  icon?: string
  sex?: string | number
  introduce?: string
}

export const getOtherUserSocialInfoTwo = (myUserCode: string, otherUserCode: string) =>
  $post<OtherUserSocialInfo>('/userSocialInfoController/getOtherUserSocialInfoTwo', {
    certifiedType: '0',
    myUserCode,
    otherUserCode,
  })
