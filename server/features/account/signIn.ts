import { eq } from 'drizzle-orm'
import { signIn, type LoginData } from '@contract/account'
import { findAccount, registerAccount, type Account } from '../../kernel/accounts'
import { transaction } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { beginSession } from '../../kernel/sessions'
import { accounts } from '../../kernel/tables'
import { joinPublicSchool, schoolsOf } from '../school/members'
import { isPassword } from './passwords'
import { checkCode, dropCode, isMobile, sendCode } from './smsCodes'

export const ownerOfPhone = (phone: string) => (phone ? findAccount(eq(accounts.phoneNumber, phone)) : undefined)

export function registerMember(phoneNumber: string) {
  const account = registerAccount(phoneNumber)
  joinPublicSchool(account.userCode)
  return account
}

export function signedIn({ userCode, nickname, phoneNumber, isVip }: Account) {
  const token = beginSession(userCode)
  const schoolList = schoolsOf(userCode)
  return {
    ...ok<LoginData>({ userCode, nickName: nickname, name: nickname, phoneNumber, schoolList, isVip, token }),
    token,
  }
}

export default implement(signIn, {
  'POST /user/sendPhoneCode': ({ fields: { phoneNumber } }) => {
    if (!isMobile(phoneNumber)) refuse('请输入正确的手机号', 202)
    sendCode(phoneNumber, 'signIn')
    return ok()
  },
  'POST /user/phoneRegister': ({ fields: { phoneNumber, code } }) => {
    if (!checkCode(phoneNumber, 'signIn', code)) refuse('验证码错误', 202)
    dropCode(phoneNumber, 'signIn')
    return { ...signedIn(ownerOfPhone(phoneNumber) ?? registerMember(phoneNumber)), Message: '用户登录成功' }
  },
  'POST /user/loginPwd': async ({ fields: { userCode, password } }) => {
    const account = findAccount(eq(accounts.userCode, userCode)) ?? ownerOfPhone(userCode)
    if (!(await isPassword(password, account?.passwordHash)) || !account) refuse('账号或密码错误', 202)
    return transaction(() => signedIn(account))
  },
  'POST /user/tokenLogin': ({ user }) => signedIn(user),
  'POST /mangerTool/myIdentity': ({ user }) => ok(user.identity),
})
