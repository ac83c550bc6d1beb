import * as v from 'valibot'
import { body, data, endpoint, publicFile, type Envelope } from './endpoint'
import { base64Picture, filledText, oneOf, optionalText, text } from './fields'
import type { SchoolInfo } from './school'

export interface LoginData {
  userCode: string
  nickName: string
  name: string
  phoneNumber: string
  token: string
  schoolList: SchoolInfo[]
  isVip: string
}

export interface MySet {
  phoneNumber: string
  phoneChangeTime: string
  /** Anything but nothing and "0": a password is set. */
  password: string
  wxAppID: number | string
  wxName: string
  email: string
  /** "1" confirmed, "0" none or under review, "-1" refused. */
  realNameCheck: string
}

const open = { open: true } as const
const openOnce = { open: true, once: true } as const
const signedIn = body<Envelope<LoginData>>()
const phoneNumber = text(20)
const smsCode = text(12)
const smsType = oneOf('1', '2', '3', '4', '5')
const wechatCode = optionalText(128)
const password = text(128)
const email = text(254)
/** "1" for an address that joins the account, "2" for what concerns the bound one. */
const emailType = oneOf('1', '2')

export const signIn = {
  'POST /user/sendPhoneCode': endpoint(
    { phoneNumber, isSendCode: optionalText(), codeType: optionalText() },
    data(),
    open,
  ),
  'POST /user/phoneRegister': endpoint(
    { phoneNumber, code: smsCode },
    body<Envelope<LoginData> & { Message: string }>(),
    openOnce,
  ),
  'POST /user/loginPwd': endpoint({ userCode: text(), password, device: optionalText() }, signedIn, open),
  'POST /user/tokenLogin': endpoint({}, signedIn),
  'POST /mangerTool/myIdentity': endpoint({}, data<string>()),
}

export const wechat = {
  'POST /user/wxAppLogin': endpoint({ code: wechatCode }, signedIn, open),
  'POST /user/wxLogin': endpoint({ code: wechatCode }, signedIn, open),
  'POST /user/wxAppForPhone': endpoint(
    { phoneNumber, verificationCode: smsCode, code: wechatCode, type: optionalText() },
    signedIn,
    openOnce,
  ),
  /** Type "2" brings an SMS code, type "1" WeChat's grant of its phone number. */
  'POST /user/wxForPhone': endpoint(
    {
      type: oneOf('1', '2'),
      code: wechatCode,
      phoneNumber: optionalText(20),
      verificationCode: optionalText(12),
      wxPhoneCode: wechatCode,
    },
    signedIn,
    openOnce,
  ),
  'POST /user/setAppWx': endpoint({ code: wechatCode }, data<{ wxName: string }>()),
}

/** Stands in for WeChat itself. A grant counts once and expires; the accounts are those of the asking browser. */
export const wechatStandIn = {
  'POST /standIn/wechat/authorise': endpoint(
    { account: v.pipe(text(32), v.regex(/^[\w-]+$/)) },
    data<{ code: string }>(),
    open,
  ),
  'POST /standIn/wechat/phoneGrant': endpoint({}, data<{ code: string }>(), open),
}

export const security = {
  'POST /user/sendArtPhoneCode': endpoint({ phoneNumber, type: smsType }, data(), open),
  'POST /user/checkPhoneCode': endpoint({ phoneNumber, verificationCode: smsCode, type: smsType }, data(), openOnce),
  'POST /schoolInfoController/getMySet': endpoint({}, data<MySet>()),
  'POST /schoolInfoController/changerPassword': endpoint({ password, newPassword: password }, data(), { once: true }),
  'POST /schoolInfoController/setPassword': endpoint({ userCode: text(), newPassword: password }, data(), openOnce),
  'POST /schoolInfoController/changePhone': endpoint({ phoneNumber }, data(), { once: true }),
  /** Open, because the session ends with the account: a repetition comes without one. */
  'POST /user/cancelAccount': endpoint({ phoneNumber, verificationCode: smsCode }, data(), openOnce),
}

export const emails = {
  'POST /user/getMyEmail': endpoint({}, data<{ email: string }>()),
  'POST /user/sendEmailCode': endpoint({ email, type: emailType }, data()),
  /** Type "2" names another address to replace the bound one, or the bound one itself to unbind it. */
  'POST /user/SetEmail': endpoint({ email, emailCode: smsCode, type: emailType }, data(), { once: true }),
}

export const realName = {
  'POST /api/CertifiedController/realNameAuthenticate': endpoint(
    {
      name: filledText(64, '请输入真实姓名'),
      idCardNub: v.pipe(text(), v.regex(/^\d{17}[\dXx]$/, '请输入正确的身份证号码')),
      idcardImg: v.object({ portrait: base64Picture, national: base64Picture }),
    },
    data(),
    { once: true, maxBytes: 4 * 1024 ** 2 },
  ),
  'GET /identityCard/:side': publicFile({ side: oneOf('portrait', 'national') }),
}

export const legal = { 'GET /pages/terms.html': publicFile({ tab: optionalText() }) }

export default { ...signIn, ...wechat, ...wechatStandIn, ...security, ...emails, ...realName, ...legal }
