/*
 * Signs users in by SMS code, password, WeChat code or an existing session. Every successful way
 * ends in `signedIn`, which begins a session and answers with the account's data and token; the
 * module that joins WeChat accounts with phone numbers uses it too.
 */
import { accountOf, beginSession, findAccount, hashPassword, registerAccount, type Account } from '../kernel/accounts'
import { ok, open, refuse, text, type Endpoints } from '../kernel/endpoint'
import { checkCode, dropCode, isMobile, sendCode } from '../kernel/smsCodes'

const signInData = ({ userCode, nickname, phoneNumber, schoolList, isVip }: Account) => ({
  userCode,
  nickName: nickname,
  name: nickname,
  phoneNumber,
  schoolList,
  isVip,
})

export const signedIn = (account: Account) => {
  const token = beginSession(account.userCode)
  return ok({ ...signInData(account), token }, { token })
}

/** The stand-in for WeChat's own server: the authorisation code names the WeChat account. */
function wechatSignIn(code: string) {
  if (!code) return refuse('微信授权已失效，请重试')
  const account = findAccount(({ wechat }) => wechat === code)
  // A WeChat account without a phone number gets no session yet; it has to be joined with a number
  // first.
  return account?.phoneNumber ? signedIn(account) : refuse('未绑定手机号', 202)
}

export default {
  'POST /user/sendPhoneCode': open(({ fields }) => {
    const phone = text(fields.phoneNumber)
    if (!isMobile(phone)) return refuse('请输入正确的手机号', 202)
    sendCode(phone, 'signIn')
    return ok()
  }),
  'POST /user/phoneRegister': open(({ fields }) => {
    const phone = text(fields.phoneNumber)
    if (!checkCode(phone, 'signIn', fields.code)) return refuse('验证码错误', 202)
    // Dropped once it has matched, so a code signs in a single time.
    dropCode(phone, 'signIn')
    // A number without an account is registered on the spot, so signing in and signing up are one
    // request.
    return signedIn(findAccount(({ phoneNumber }) => phoneNumber === phone) ?? registerAccount({ phoneNumber: phone }))
  }),
  'POST /user/loginPwd': open(({ fields }) => {
    // The field may hold a user code or a phone number; the code is tried first.
    const account = accountOf(fields.userCode) ?? findAccount(({ phoneNumber }) => phoneNumber === fields.userCode)
    // Unknown, cancelled and passwordless accounts get the same refusal as a wrong password.
    const known = account && !account.cancelled && account.passwordHash !== ''
    if (!known || account.passwordHash !== hashPassword(account.userCode, text(fields.password))) {
      return refuse('账号或密码错误', 202)
    }
    return signedIn(account)
  }),
  'POST /user/wxAppLogin': open(({ fields }) => wechatSignIn(text(fields.code))),
  'POST /user/wxLogin': open(({ fields }) => wechatSignIn(text(fields.code))),
  'POST /user/tokenLogin': ({ user }) => signedIn(user),
} satisfies Endpoints
