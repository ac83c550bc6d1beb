/*
 * Signs people in by code, by password or by a session they already have, and registers a number
 * that is new. The three ways meet in `signedIn`, which begins a session and builds the reply.
 * Slow password work happens outside the transaction, so the account is read again before its
 * session begins.
 */
import { and, eq } from 'drizzle-orm'
import type { FastifyReply } from 'fastify'
import { signIn, type LoginData } from '@contract/account'
import { isMobile } from '@contract/phoneNumbers'
import { countAccounts, findAccount, ownerOfPhone, registerAccount, type Account } from '../../kernel/accounts'
import { transaction } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { beginSession } from '../../kernel/sessions'
import { accounts } from '../../kernel/tables'
import { sendSystemMessage } from '../notices/systemMessages'
import { joinPublicSchool, schoolsOf } from '../school/members'
import { rememberSignIn } from './browserId'
import { sendCode, withCode } from './codes'
import { tryPassword } from './passwordAttempts'

/** The account as it is now, unless it was cancelled or got another password while a hash was computed. */
export const withSamePassword = ({ userCode, passwordHash }: Account) =>
  findAccount(and(eq(accounts.userCode, userCode), eq(accounts.passwordHash, passwordHash)))

/**
 * The count is taken after registering, so it includes the newcomer: the account that makes 50 is
 * welcomed with "50".
 */
export function registerMember(phoneNumber: string) {
  const account = registerAccount(phoneNumber)
  joinPublicSchool(account.userCode)
  sendSystemMessage(account.userCode, 'welcome', { messageContent: String(countAccounts()) })
  return account
}

/**
 * Begins a new session on every call, also for a token login. The token is returned twice, inside
 * the data and beside it.
 */
export function signedIn(reply: FastifyReply, { userCode, nickname, phoneNumber, isVip }: Account) {
  rememberSignIn(reply, userCode)
  const token = beginSession(userCode)
  const schoolList = schoolsOf(userCode)
  return {
    ...ok<LoginData>({ userCode, nickName: nickname, name: nickname, phoneNumber, schoolList, isVip, token }),
    token,
  }
}

export default implement(signIn, {
  'POST /user/sendPhoneCode': ({ fields: { phoneNumber }, request }) => {
    if (!isMobile(phoneNumber)) refuse('请输入正确的手机号', 202)
    sendCode(request, { receiver: phoneNumber, purpose: 'signIn' })
    return ok()
  },
  'POST /user/phoneRegister': ({ fields: { phoneNumber, code }, request, reply }) =>
    withCode(request, { receiver: phoneNumber, purpose: 'signIn', code }, () => ({
      ...signedIn(reply, ownerOfPhone(phoneNumber) ?? registerMember(phoneNumber)),
      Message: '用户登录成功',
    })),
  'POST /user/loginPwd': async ({ fields: { userCode: name, password }, request, reply }) => {
    // The name may be a user code or a phone number; a matching user code wins.
    const account = findAccount(eq(accounts.userCode, name)) ?? ownerOfPhone(name)
    // Runs for an unknown name too, so the attempt takes the same path, and both cases end in the
    // same refusal.
    const isRight = await tryPassword(request, name, password, account)
    // A password changed or an account cancelled during the check makes `withSamePassword` find
    // nothing, and no session begins.
    return transaction(() =>
      signedIn(reply, (isRight && account && withSamePassword(account)) || refuse('账号或密码错误', 202)),
    )
  },
  'POST /user/tokenLogin': ({ user, reply }) => signedIn(reply, user),
  'POST /mangerTool/myIdentity': ({ user }) => ok(user.identity),
})
