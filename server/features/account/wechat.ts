import { eq } from 'drizzle-orm'
import { wechat } from '@contract/account'
import { findAccount, updateAccount } from '../../kernel/accounts'
import { transaction } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { setting } from '../../kernel/settings'
import { accounts } from '../../kernel/tables'
import { hashPassword } from './passwords'
import { ownerOfPhone, registerMember, signedIn } from './signIn'
import { checkCode, dropCode } from './smsCodes'

/** Stands in for WeChat's server: the number behind the grant of a phone number. */
const grantedNumbers = new Map([['phone-of-wx-new', '13800000103']])

const ownerOfWeChat = (code: string) => findAccount(eq(accounts.wechat, code))

function signInByWeChat(code: string) {
  if (!code) refuse('微信授权已失效，请重试')
  const account = ownerOfWeChat(code)
  return account?.phoneNumber ? signedIn(account) : refuse('未绑定手机号', 202)
}

/** Joins a WeChat account and a phone number in one account and signs in; a new one gets the initial password. */
async function join(wechat: string, phoneNumber: string) {
  if (!wechat) refuse('微信授权已失效，请重试', 202)
  const password = setting('VITE_INITIAL_PASSWORD')
  const initialHash = password && (await hashPassword(password))
  return transaction(() => {
    const [byPhone, byWeChat] = [ownerOfPhone(phoneNumber), ownerOfWeChat(wechat)]
    if (byPhone && byWeChat && byPhone.userCode !== byWeChat.userCode) refuse('该手机号已绑定其他账号', 202)
    const { userCode, passwordHash } = byWeChat ?? byPhone ?? registerMember(phoneNumber)
    return signedIn(updateAccount(userCode, { wechat, phoneNumber, passwordHash: passwordHash || initialHash }))
  })
}

function joinByCode(purpose: string, fields: { phoneNumber: string; verificationCode: string; code: string }) {
  if (!checkCode(fields.phoneNumber, purpose, fields.verificationCode)) refuse('验证码错误', 202)
  dropCode(fields.phoneNumber, purpose)
  return join(fields.code, fields.phoneNumber)
}

export default implement(wechat, {
  'POST /user/wxAppLogin': ({ fields }) => signInByWeChat(fields.code),
  'POST /user/wxLogin': ({ fields }) => signInByWeChat(fields.code),
  'POST /user/wxAppForPhone': async ({ fields }) => joinByCode('1', fields),
  'POST /user/wxForPhone': async ({ fields }) => {
    if (fields.type === '2') return joinByCode('signIn', fields)
    return join(fields.code, grantedNumbers.get(fields.wxPhoneCode) ?? refuse('微信授权已失效，请重试', 202))
  },
  'POST /user/setAppWx': ({ fields: { code }, user }) => {
    if (!code || ownerOfWeChat(code)) refuse('该微信已绑定其他账号', 202)
    updateAccount(user.userCode, { wechat: code })
    return ok({ wxName: '微信用户' })
  },
})
