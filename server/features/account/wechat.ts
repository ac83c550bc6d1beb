import { and, eq } from 'drizzle-orm'
import type { FastifyReply } from 'fastify'
import { wechat } from '@contract/account'
import { findAccount, ownerOfPhone, updateAccount, type Account } from '../../kernel/accounts'
import { transaction } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { SESSION_ENDED } from '../../kernel/routing'
import { setting } from '../../kernel/settings'
import { accounts } from '../../kernel/tables'
import { withCode } from './codes'
import { hashPassword } from './passwords'
import { registerMember, signedIn } from './signIn'
import { takeIdentity, takePhoneNumber } from './wechatStandIn'

const WECHAT_TAKEN = '该微信已绑定其他账号'
const NUMBER_TAKEN = '该手机号已绑定其他账号'

/** The seeded account without a number belongs to no browser until one binds a number to it. */
const ownerOfWeChat = (identity: string) =>
  findAccount(eq(accounts.wechat, identity)) ??
  findAccount(and(eq(accounts.wechat, identity.split('@')[0]!), eq(accounts.phoneNumber, '')))

/** The refusal gives the code back, for binding a number. */
function signInByWeChat(reply: FastifyReply, code: string) {
  const account = ownerOfWeChat(takeIdentity(code))
  return account?.phoneNumber ? signedIn(reply, account) : refuse('未绑定手机号', 202)
}

/** Joins a WeChat identity and a phone number in one account and signs in. */
function join(reply: FastifyReply, identity: string, phoneNumber: string, firstPasswordHash = '') {
  const [byPhone, byWeChat] = [ownerOfPhone(phoneNumber), ownerOfWeChat(identity)]
  if (byPhone && byWeChat && byPhone.userCode !== byWeChat.userCode) refuse(NUMBER_TAKEN, 202)
  if (byWeChat?.phoneNumber && !byPhone) refuse(WECHAT_TAKEN, 202)
  const { userCode, passwordHash } = byWeChat ?? byPhone ?? registerMember(phoneNumber)
  const changes = { wechat: identity, phoneNumber, passwordHash: passwordHash || firstPasswordHash }
  return signedIn(reply, updateAccount(userCode, changes))
}

interface Binding {
  phoneNumber: string
  verificationCode: string
  code: string
}

const joinByCode = (reply: FastifyReply, purpose: string, binding: Binding, firstPasswordHash?: string) =>
  withCode(reply.request, { receiver: binding.phoneNumber, purpose, code: binding.verificationCode }, () =>
    join(reply, takeIdentity(binding.code), binding.phoneNumber, firstPasswordHash),
  )

/** Gives an account that is signed in its first number. Whose the WeChat account is doesn't matter. */
const bindNumber = (reply: FastifyReply, user: Account, { phoneNumber, verificationCode }: Binding) =>
  withCode(reply.request, { receiver: phoneNumber, purpose: '1', code: verificationCode }, () => {
    if ((ownerOfPhone(phoneNumber) ?? user).userCode !== user.userCode) refuse(NUMBER_TAKEN, 202)
    if (user.phoneNumber && user.phoneNumber !== phoneNumber) refuse('当前账号已绑定手机号', 202)
    return signedIn(reply, updateAccount(user.userCode, { phoneNumber }))
  })

function joinByGrant(reply: FastifyReply, code: string, phoneGrant: string) {
  const identity = takeIdentity(code)
  const granted = takePhoneNumber(phoneGrant, identity)
  return join(reply, identity, ownerOfWeChat(identity)?.phoneNumber || granted)
}

const initialPassword = setting('VITE_INITIAL_PASSWORD')
let initialHash: Promise<string> | undefined

export default implement(wechat, {
  'POST /user/wxAppLogin': ({ fields, reply }) => signInByWeChat(reply, fields.code),
  'POST /user/wxLogin': ({ fields, reply }) => signInByWeChat(reply, fields.code),
  'POST /user/wxAppForPhone': ({ fields, user, request, reply }) => {
    // Whose session has ended meanwhile must not get another account.
    if (!user && request.headers.authorization) refuse(SESSION_ENDED.message, SESSION_ENDED.code)
    return user ? bindNumber(reply, user, fields) : joinByCode(reply, '1', fields)
  },
  'POST /user/wxForPhone': async ({ fields, reply }) => {
    if (fields.type === '1') return transaction(() => joinByGrant(reply, fields.code, fields.wxPhoneCode))
    // The initial password is no secret, so only the binding whose page tells the user about it sets it.
    const hash = initialPassword && (await (initialHash ??= hashPassword(initialPassword)))
    return transaction(() => joinByCode(reply, 'signIn', fields, hash))
  },
  'POST /user/setAppWx': ({ fields, user }) => {
    const identity = takeIdentity(fields.code)
    if (user.wechat && user.wechat !== identity) refuse('当前账号已绑定微信', 202)
    if ((ownerOfWeChat(identity) ?? user).userCode !== user.userCode) refuse(WECHAT_TAKEN, 202)
    updateAccount(user.userCode, { wechat: identity })
    return ok({ wxName: '微信用户' })
  },
})
