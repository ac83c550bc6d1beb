import { sendRequest } from '@/utils/request'

export interface OtherUserSocialInfo {
  nickName?: string
  icon?: string
  sex?: string | number
  introduce?: string
}

/** For names and pictures beside what the user came for, so a failure is quiet. */
export const getOtherUserSocialInfoTwo = (myUserCode: string, otherUserCode: string) =>
  sendRequest<OtherUserSocialInfo>({
    url: '/userSocialInfoController/getOtherUserSocialInfoTwo',
    method: 'POST',
    data: { certifiedType: '0', myUserCode, otherUserCode },
    isQuiet: true,
  })
