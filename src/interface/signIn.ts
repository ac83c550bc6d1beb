import { platform } from '@/shell/device'
import { $post } from '@/utils/request'
import type { LoginData, UserSocialInfo } from '@/utils/session'

/** `codeType` "2" for a number that joins a WeChat account. */
export const sendSignInCode = (phoneNumber: string, codeType?: '2') =>
  $post('/user/sendPhoneCode', { phoneNumber, isSendCode: 1, codeType })

/** Signs in by SMS code; a new number is registered by the same step. */
export const signInByCode = (phoneNumber: string, code: string) =>
  $post<LoginData | null>('/user/phoneRegister', { phoneNumber, code })

export const signInByPassword = (userCode: string, password: string) =>
  $post<LoginData>('/user/loginPwd', { userCode, password, device: platform })

export const signInByWeChat = (code: string) => $post<LoginData>('/user/wxAppLogin', { code })

export const getUserSocialInfo = () => $post<UserSocialInfo>('/userSocialInfoController/getUserSocialInfo')
