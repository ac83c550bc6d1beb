/*
 * Manages the phone number, password and cancellation of an account by means of SMS codes. Each
 * code belongs to a number and a purpose; `checkPhoneCode` turns it into a proof for the same
 * pair, which the later request relies on. Setting a password without the owner's session takes
 * proof "3", and changing the phone takes "4" for the old number and "5" for the new one.
 * Cancelling skips the proof and checks its code for purpose "2" directly.
 */
import { accountOf, endSessions, findAccount, hashPassword, type Account } from '../kernel/accounts'
import { ok, open, refuse, text, type Endpoints } from '../kernel/endpoint'
import { localTime } from '../kernel/localTime'
import { checkCode, dropCode, dropProof, isMobile, isProved, proveNumber, sendCode } from '../kernel/smsCodes'
import { realNameCheck } from './accountRealName'

/** What the older pages ask for; the newer ones ask for more. */
const SHORTEST_PASSWORD = 6

const ownerOf = (phone: string) => findAccount(({ phoneNumber }) => phoneNumber === phone)

/** What speaks against a code for this purpose, by the purposes that have rules. */
const codeRules: Record<string, (phone: string, user?: Account) => string | undefined> = {
  // Without a session `user` is undefined, so no number matches and the code is refused.
  2: (phone, user) => (user?.phoneNumber === phone ? undefined : '请输入当前账号绑定的手机号'),
  4: (phone, user) => (user?.phoneNumber === phone ? undefined : '请输入当前账号绑定的手机号'),
  5: (phone) => (ownerOf(phone) ? '该手机号已绑定其他账号' : undefined),
}

const storePassword = (account: Account, password: string) => {
  // A password that is too short returns before the proof is dropped, so the user can try again
  // without another code.
  if (password.length < SHORTEST_PASSWORD) return refuse('密码长度至少为6位', 202)
  account.passwordHash = hashPassword(account.userCode, password)
  dropProof(account.phoneNumber, '3')
  return ok()
}

export default {
  'POST /user/sendArtPhoneCode': open(({ fields, user }) => {
    const [phone, purpose] = [text(fields.phoneNumber), text(fields.type)]
    // Purposes without a rule, such as "3", give undefined here and go straight on to sending.
    const problem = isMobile(phone) ? codeRules[purpose]?.(phone, user) : '请输入正确的手机号'
    if (problem) return refuse(problem, 202)
    sendCode(phone, purpose)
    return ok()
  }),
  'POST /user/checkPhoneCode': open(({ fields }) =>
    proveNumber(text(fields.phoneNumber), text(fields.type), fields.verificationCode)
      ? ok()
      : refuse('验证码错误', 202),
  ),
  'POST /schoolInfoController/getMySet': ({ user }) =>
    ok({
      phoneNumber: user.phoneNumber,
      phoneChangeTime: user.phoneChangeTime,
      password: user.passwordHash ? '1' : '0',
      wxAppID: user.wechat ? 1 : 0,
      wxName: user.wechat && '微信用户',
      email: user.email,
      realNameCheck: realNameCheck.of(user.userCode),
    }),
  'POST /schoolInfoController/changerPassword': ({ fields, user }) =>
    user.passwordHash === hashPassword(user.userCode, text(fields.password))
      ? storePassword(user, text(fields.newPassword))
      : refuse('原密码错误'),
  'POST /schoolInfoController/setPassword': open(({ fields, user }) => {
    const account = accountOf(fields.userCode)
    // Either the session belongs to this very account, or its phone number has been proved.
    const isOwner = account && (account === user || isProved(account.phoneNumber, '3'))
    if (!isOwner || account.cancelled) return refuse('请先验证手机号', 202)
    return storePassword(account, text(fields.newPassword))
  }),
  'POST /schoolInfoController/changePhone': ({ fields, user }) => {
    const phone = text(fields.phoneNumber)
    if (!isProved(user.phoneNumber, '4') || !isProved(phone, '5')) return refuse('请先验证手机号', 202)
    // Asked again although sending the code asked it too, since another account may have taken the
    // number in between.
    if (ownerOf(phone)) return refuse('该手机号已绑定其他账号', 202)
    // Has to come before the number is replaced, because the proof is filed under the old one.
    dropProof(user.phoneNumber, '4')
    user.phoneNumber = phone
    user.phoneChangeTime = localTime()
    return ok()
  },
  'POST /user/cancelAccount': ({ fields, user }) => {
    const phone = text(fields.phoneNumber)
    if (phone !== user.phoneNumber) return refuse('请输入当前账号绑定的手机号', 202)
    if (!checkCode(phone, '2', fields.verificationCode)) return refuse('验证码错误', 202)
    dropCode(phone, '2')
    user.cancelled = true
    endSessions(user.userCode)
    return ok()
  },
} satisfies Endpoints
