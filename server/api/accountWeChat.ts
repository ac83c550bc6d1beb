import { findAccount, hashPassword, registerAccount } from '../kernel/accounts'
import { ok, open, refuse, text, type Endpoints } from '../kernel/endpoint'
import { setting } from '../kernel/settings'
import { checkCode, dropCode } from '../kernel/smsCodes'
import { signedIn } from './signIn'

/** WeChat's own server in small: the number behind the grant of a phone number. */
const grantedNumbers: Record<string, string> = { 'phone-of-wx-new': '13800000103' }

/** Joins a WeChat account and a phone number in one account and signs in; a new one gets the initial password. */
function join(wechat: string, phoneNumber: string) {
  if (!wechat) return refuse('微信授权已失效，请重试', 202)
  const ownerOfPhone = findAccount((account) => account.phoneNumber === phoneNumber)
  const ownerOfWeChat = findAccount((account) => account.wechat === wechat)
  if (ownerOfPhone && ownerOfWeChat && ownerOfPhone !== ownerOfWeChat) return refuse('该手机号已绑定其他账号', 202)
  const account = ownerOfWeChat ?? ownerOfPhone ?? registerAccount({ phoneNumber })
  account.wechat = wechat
  account.phoneNumber = phoneNumber
  account.passwordHash ||= hashPassword(account.userCode, setting('VITE_INITIAL_PASSWORD'))
  return signedIn(account)
}

function joinByCode(purpose: string, fields: Record<string, unknown>) {
  const phone = text(fields.phoneNumber)
  if (!checkCode(phone, purpose, fields.verificationCode)) return refuse('验证码错误', 202)
  dropCode(phone, purpose)
  return join(text(fields.code), phone)
}

export default {
  'POST /user/wxAppForPhone': open(({ fields }) => joinByCode('1', fields)),
  /** Type "2" brings an SMS code, type "1" WeChat's grant of its phone number. */
  'POST /user/wxForPhone': open(({ fields }) => {
    if (fields.type === '2') return joinByCode('signIn', fields)
    const phone = grantedNumbers[text(fields.wxPhoneCode)]
    return phone ? join(text(fields.code), phone) : refuse('微信授权已失效，请重试', 202)
  }),
  'POST /user/setAppWx': ({ fields, user }) => {
    const wechat = text(fields.code)
    if (!wechat || findAccount((account) => account.wechat === wechat)) return refuse('该微信已绑定其他账号', 202)
    user.wechat = wechat
    return ok({ wxName: '微信用户' })
  },
} satisfies Endpoints
