import { platform } from '@/shell/device'
import type { Attempt } from '@/utils/attempt'
import { $post, sendRequest } from '@/utils/request'

/** `codeType` is "2" when binding a number to a WeChat account. */
export const sendSignInCode = (phoneNumber: string, codeType?: '2') =>
  $post('/user/sendPhoneCode', { phoneNumber, isSendCode: 1, codeType })

/** Signs in by SMS code; a new number is registered by the same step. */
export const signInByCode = (phoneNumber: string, code: string, attempt: Attempt) =>
  $post('/user/phoneRegister', { phoneNumber, code }, attempt)

export const signInByPassword = (userCode: string, password: string) =>
  $post('/user/loginPwd', { userCode, password, device: platform })

export const signInByWeChat = (code: string) => $post('/user/wxAppLogin', { code })

/** Signs in with a saved account's token. */
export const signInByToken = (token: string) =>
  sendRequest({ url: '/user/tokenLogin', method: 'POST', header: { Authorization: token } })
