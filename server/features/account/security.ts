import { security } from '@contract/account'
import { accountOf, updateAccount, type Account } from '../../kernel/accounts'
import { localTime } from '../../kernel/clock'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { endSessions } from '../../kernel/sessions'
import { hashPassword, isPassword } from './passwords'
import { certificateOf } from './realName'
import { ownerOfPhone } from './signIn'
import { checkCode, dropCode, dropProof, isMobile, isProved, proveNumber, sendCode } from './smsCodes'

/** What the older pages ask for; the newer ones ask for more. */
const SHORTEST_PASSWORD = 6

/** What speaks against a code for this purpose, by the purposes that have rules. */
const codeRules: Record<string, (phone: string, user?: Account) => string | undefined> = {
  2: (phone, user) => (user?.phoneNumber === phone ? undefined : '请输入当前账号绑定的手机号'),
  4: (phone, user) => (user?.phoneNumber === phone ? undefined : '请输入当前账号绑定的手机号'),
  5: (phone) => (ownerOfPhone(phone) ? '该手机号已绑定其他账号' : undefined),
}

async function storePassword(account: Account, password: string) {
  if (password.length < SHORTEST_PASSWORD) refuse('密码长度至少为6位', 202)
  dropProof(account.phoneNumber, '3')
  updateAccount(account.userCode, { passwordHash: await hashPassword(password) })
  return ok()
}

export default implement(security, {
  'POST /user/sendArtPhoneCode': ({ fields: { phoneNumber, type }, user }) => {
    const problem = isMobile(phoneNumber) ? codeRules[type]?.(phoneNumber, user) : '请输入正确的手机号'
    if (problem) refuse(problem, 202)
    sendCode(phoneNumber, type)
    return ok()
  },
  'POST /user/checkPhoneCode': ({ fields: { phoneNumber, type, verificationCode } }) =>
    proveNumber(phoneNumber, type, verificationCode) ? ok() : refuse('验证码错误', 202),
  'POST /schoolInfoController/getMySet': ({ user }) =>
    ok({
      phoneNumber: user.phoneNumber,
      phoneChangeTime: user.phoneChangeTime,
      password: user.passwordHash ? '1' : '0',
      wxAppID: user.wechat ? 1 : 0,
      wxName: user.wechat && '微信用户',
      email: user.email,
      realNameCheck: certificateOf(user.userCode)?.realNameCheck ?? '0',
    }),
  'POST /schoolInfoController/changerPassword': async ({ fields, user }) =>
    (await isPassword(fields.password, user.passwordHash))
      ? storePassword(user, fields.newPassword)
      : refuse('原密码错误'),
  'POST /schoolInfoController/setPassword': async ({ fields, user }) => {
    const account = accountOf(fields.userCode)
    const isOwner = account && (account.userCode === user?.userCode || isProved(account.phoneNumber, '3'))
    if (!isOwner || account.cancelled) refuse('请先验证手机号', 202)
    return storePassword(account, fields.newPassword)
  },
  'POST /schoolInfoController/changePhone': ({ fields: { phoneNumber }, user }) => {
    if (!isProved(user.phoneNumber, '4') || !isProved(phoneNumber, '5')) refuse('请先验证手机号', 202)
    if (ownerOfPhone(phoneNumber)) refuse('该手机号已绑定其他账号', 202)
    dropProof(user.phoneNumber, '4')
    updateAccount(user.userCode, { phoneNumber, phoneChangeTime: localTime() })
    return ok()
  },
  'POST /user/cancelAccount': ({ fields: { phoneNumber, verificationCode }, user }) => {
    if (phoneNumber !== user.phoneNumber) refuse('请输入当前账号绑定的手机号', 202)
    if (!checkCode(phoneNumber, '2', verificationCode)) refuse('验证码错误', 202)
    dropCode(phoneNumber, '2')
    updateAccount(user.userCode, { cancelled: true })
    endSessions(user.userCode)
    return ok()
  },
})
