/*
 * Handles everything that needs a proven phone number or the current password: new passwords, a
 * new number and the end of an account. A code is sent if the rules for its purpose allow it,
 * checking it leaves a proof, and the later request takes that proof, so it counts once. Both
 * password endpoints end in `storePassword`, which hashes first and then looks at the account
 * again inside a transaction. Changing a password or a number ends the sessions of the account
 * except the one that asked; setting a first password by session alone ends none.
 */
import dayjs from 'dayjs'
import type { FastifyRequest } from 'fastify'
import { security } from '@contract/account'
import { isMobile } from '@contract/phoneNumbers'
import { accountOf, ownerOfPhone, updateAccount, type Account } from '../../kernel/accounts'
import { HOUR, localTime, now } from '../../kernel/clock'
import { transaction } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { checkLimits, defineLimit } from '../../kernel/limits'
import { SESSION_ENDED } from '../../kernel/routing'
import { endSessions } from '../../kernel/sessions'
import { cancelAccount } from './cancellation'
import { sendCode } from './codes'
import { forgetWrongPasswords, tryPassword } from './passwordAttempts'
import { hashPassword } from './passwords'
import { hasProof, provePhone, takeProof } from './proofs'
import { certificateOf } from './realName'
import { withSamePassword } from './signIn'

const NO_PROOF = '请先验证手机号'
const NUMBER_TAKEN = '该手机号已绑定其他账号'
const DAYS_BETWEEN_NUMBERS = 30

/**
 * Counted per account that asks, not per number asked about.
 */
const takenNumbers = defineLimit(20, HOUR)

/** What the older pages ask for; the newer ones ask for more. */
const SHORTEST_PASSWORD = 6

/** The answer tells whether a number has an account, so nobody goes through many. */
function newNumberProblem(phone: string, user?: Account) {
  if (!user) return '请先登录'
  if (user.phoneNumber === phone) return '您的账号已绑定该手机号'
  // The limit is checked before the lookup, so once it is reached the reply no longer depends on
  // the number. Only taken numbers add to it; free ones and the own number cost nothing.
  const found = takenNumbers(user.userCode)
  checkLimits([found], '操作过于频繁')
  if (!ownerOfPhone(phone)) return undefined
  found.add()
  return NUMBER_TAKEN
}

/** What speaks against a code for this purpose, by the purposes that have rules. */
const codeRules: Record<string, (phone: string, user?: Account) => string | undefined> = {
  // Without a session the left side is undefined, which equals no number, so the code is refused.
  2: (phone, user) => (user?.phoneNumber === phone ? undefined : '请输入当前账号绑定的手机号'),
  4: (phone, user) => (user?.phoneNumber === phone ? undefined : '请输入当前账号绑定的手机号'),
  5: newNumberProblem,
}

/**
 * The authorization header of the request names the session to spare.
 */
const endOtherSessions = (request: FastifyRequest, { userCode }: Account) =>
  endSessions(userCode, request.headers.authorization)

/** `alongside` runs in the same transaction, after the wait for the hash. */
async function storePassword(request: FastifyRequest, account: Account, password: string, alongside?: () => void) {
  // Comes before the hash and before `alongside`, so a password that is too short costs no proof.
  if (password.length < SHORTEST_PASSWORD) refuse('密码长度至少为6位', 202)
  const passwordHash = await hashPassword(password)
  return transaction(() => {
    // The account was read before the wait. If two requests start from the same stored hash, the
    // first to get here replaces it and the second no longer finds it.
    if (!withSamePassword(account)) refuse('账号信息已变更，请重试', 202)
    alongside?.()
    updateAccount(account.userCode, { passwordHash })
    forgetWrongPasswords(request, account)
    return ok()
  })
}

export default implement(security, {
  'POST /user/sendArtPhoneCode': ({ fields: { phoneNumber, type }, user, request }) => {
    // A purpose without an entry in `codeRules`, such as '1' or '3', has no objection to any
    // mobile number.
    const problem = isMobile(phoneNumber) ? codeRules[type]?.(phoneNumber, user) : '请输入正确的手机号'
    if (problem) refuse(problem, 202)
    sendCode(request, { receiver: phoneNumber, purpose: type })
    return ok()
  },
  'POST /user/checkPhoneCode': ({ fields: { phoneNumber, type, verificationCode }, reply }) => {
    provePhone(reply, phoneNumber, type, verificationCode)
    return ok()
  },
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
  'POST /schoolInfoController/changerPassword': async ({ fields, user, request }) => {
    // `user` still holds the hash the old password was compared with, so `storePassword` notices a
    // change made during either wait.
    if (!(await tryPassword(request, user.userCode, fields.password, user))) refuse('原密码错误')
    return storePassword(request, user, fields.newPassword, () => endOtherSessions(request, user))
  },
  'POST /schoolInfoController/setPassword': async ({ fields, user, request }) => {
    // An unknown account gets the same refusal as a missing proof, so the reply does not tell them
    // apart.
    const account = accountOf(fields.userCode) ?? refuse(NO_PROOF, 202)
    const isOwner = account.userCode === user?.userCode
    // The owner may use either purpose, with '1' tried first; anybody else needs '3'. This only
    // looks, and the proof is taken later.
    const purpose = (isOwner ? ['1', '3'] : ['3']).find((type) => hasProof(request, account.phoneNumber, type))
    // A session alone may set the first password only.
    if (!purpose)
      return isOwner && !account.passwordHash
        ? storePassword(request, account, fields.newPassword)
        : refuse(NO_PROOF, 202)
    return storePassword(request, account, fields.newPassword, () => {
      // Another request may have used the proof during the wait for the hash, so only taking it
      // decides.
      if (!takeProof(request, account.phoneNumber, purpose)) refuse(NO_PROOF, 202)
      endOtherSessions(request, account)
    })
  },
  'POST /schoolInfoController/changePhone': ({ fields: { phoneNumber }, user, request }) => {
    // `diff` drops fractions: 29 days and 23 hours count as 29 and are refused, 30 full days pass.
    // An empty time gives NaN, which is not below 30, so it passes too.
    if (dayjs(now()).diff(user.phoneChangeTime, 'day') < DAYS_BETWEEN_NUMBERS) refuse('距离上次换绑未满30天', 202)
    if (!takeProof(request, user.phoneNumber, '4') || !takeProof(request, phoneNumber, '5')) refuse(NO_PROOF, 202)
    // The number was free when its code was sent, but somebody else may have bound it since.
    if (ownerOfPhone(phoneNumber)) refuse(NUMBER_TAKEN, 202)
    updateAccount(user.userCode, { phoneNumber, phoneChangeTime: localTime() })
    endOtherSessions(request, user)
    return ok()
  },
  'POST /user/cancelAccount': ({ fields: { phoneNumber, verificationCode }, user, request, reply }) => {
    if (!user) refuse(SESSION_ENDED.message, SESSION_ENDED.code)
    if (phoneNumber !== user.phoneNumber) refuse('请输入当前账号绑定的手机号', 202)
    // The code is checked here again instead of relying on an earlier check, and the proof this
    // leaves is used up at once.
    provePhone(reply, phoneNumber, '2', verificationCode)
    takeProof(request, phoneNumber, '2')
    cancelAccount(user.userCode)
    return ok()
  },
})
