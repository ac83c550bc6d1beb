import type { Attempt } from '@/utils/attempt'
import { formatUrl } from '@/utils/format'
import { $cheeseApi, $post, dataOf, recordOf, sendRequest } from '@/utils/request'
import { getImageTobase64_url } from '@/utils/tool'
import type { MySet } from '@contract/account'
import type { CertificateInfo } from '@contract/creator/application'

/** What an SMS code is for. */
export const SmsCodeType = {
  /** The number on file before a new password, or the first number of a WeChat account. */
  PROVE: '1',
  CANCEL: '2',
  RECOVER: '3',
  OLD_NUMBER: '4',
  NEW_NUMBER: '5',
} as const
export type SmsCodeType = (typeof SmsCodeType)[keyof typeof SmsCodeType]

export const sendArtPhoneCode = (phoneNumber: string, type: SmsCodeType) =>
  $post('/user/sendArtPhoneCode', { phoneNumber, type })

export const checkPhoneCode = (phoneNumber: string, verificationCode: string, type: SmsCodeType, attempt: Attempt) =>
  $post('/user/checkPhoneCode', { phoneNumber, verificationCode, type }, attempt)

/** The account's security settings. Keeps only whether a password is set, never the server's value for it. */
export type AccountSecurityInfo = Omit<MySet, 'password'> & { hasPassword: boolean }

export async function getMySet() {
  const reply = await $post('/schoolInfoController/getMySet')
  if (reply?.code !== 200 || !reply.data || Array.isArray(reply.data)) return undefined
  const { password, ...security } = reply.data
  return { ...security, hasPassword: Boolean(password) && password !== '0' } satisfies AccountSecurityInfo
}

export const setAppWx = (code: string) => $post('/user/setAppWx', { code })

export const changerPassword = (password: string, newPassword: string, attempt: Attempt) =>
  $post('/schoolInfoController/changerPassword', { password, newPassword }, attempt)

export const setPassword = (newPassword: string, userCode: string, attempt: Attempt) =>
  $post('/schoolInfoController/setPassword', { newPassword, userCode }, attempt)

export const changePhone = (phoneNumber: string, attempt: Attempt) =>
  $post('/schoolInfoController/changePhone', { phoneNumber }, attempt)

/** Gives the account that is signed in, or else a WeChat account, its first phone number and signs it in. */
export const bindPhoneToWeChat = (phoneNumber: string, verificationCode: string, code: string, attempt: Attempt) =>
  $post('/user/wxAppForPhone', { phoneNumber, verificationCode, code, type: SmsCodeType.PROVE }, attempt)

/** Legacy binding of a phone number to a WeChat account, by SMS code or by WeChat authorisation. */
export const joinWeChat = (
  code: string,
  proof: { phoneNumber: string; verificationCode: string } | { wxPhoneCode: string },
  attempt: Attempt,
) =>
  sendRequest({ url: '/user/wxForPhone', data: { type: 'wxPhoneCode' in proof ? '1' : '2', code, ...proof }, attempt })

/** "1" to bind a new address, "2" to verify the bound one. */
type EmailCodeType = '1' | '2'

export const getMyEmail = () => $cheeseApi({ url: '/user/getMyEmail' }, true)

export const sendEmailCode = (email: string, type: EmailCodeType) => $post('/user/sendEmailCode', { email, type })

export const setEmail = (email: string, emailCode: string, type: EmailCodeType, attempt: Attempt) =>
  $post('/user/SetEmail', { email, emailCode, type }, attempt)

/** The user's identity and application as a teacher, null when there is neither. */
export async function getMyCertificateInfo(): Promise<CertificateInfo | null | undefined> {
  const record = await dataOf($post('/api/CertifiedController/getMyCertificateInfo'))
  if (!record) return record
  const { portrait, national } = record.idCardImg ?? {}
  return { ...record, idCardImg: { portrait: formatUrl(portrait), national: formatUrl(national) } }
}

/** Takes the images as file paths; rejects when one cannot be read. */
export async function realNameAuthenticate(
  name: string,
  idCardNub: string,
  { portrait, national }: CertificateInfo['idCardImg'],
  attempt: Attempt,
) {
  const idcardImg = { portrait: await getImageTobase64_url(portrait), national: await getImageTobase64_url(national) }
  return $post('/api/CertifiedController/realNameAuthenticate', { name, idCardNub, idcardImg }, attempt)
}

export const cancelAccount = (phoneNumber: string, verificationCode: string, attempt: Attempt) =>
  $post('/user/cancelAccount', { phoneNumber, verificationCode }, attempt)

/** Without a session the server cancels nothing: it only repeats the answer of an attempt that did. */
export const findCancellation = (phoneNumber: string, verificationCode: string, attempt: Attempt) =>
  sendRequest({
    url: '/user/cancelAccount',
    data: { phoneNumber, verificationCode },
    attempt,
    header: { Authorization: '' },
    isQuiet: true,
  })

export interface FoundAccount {
  auserCode: string
  nickName: string
  isSchoolAdminValue?: string
}

export const findAccountByPhone = (phoneNumber: string, myUserCode?: string) =>
  $post('/userSocialInfoController/getOtherUserSocialInfoTwo', {
    certifiedType: '0',
    myUserCode,
    otherUserCode: phoneNumber,
  })

/** The user's own real-name record, as a list of at most one. */
export async function findUserAuthenticateList(userCode: string) {
  const fields = { page: '1', size: '1', userCode, isLookSelf: '1' }
  return (await recordOf($post('/api/CertifiedController/findUserAuthenticateList', fields), 'list'))?.list
}
