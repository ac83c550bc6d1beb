import { randomInt } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { Account } from '../../kernel/accounts'
import { DAY, HOUR, MINUTE } from '../../kernel/clock'
import { refuse } from '../../kernel/endpoint'
import { checkLimits, defineLimit } from '../../kernel/limits'
import { hashToken } from '../../kernel/sessions'
import { ownBrowserId } from './browserId'
import { isPassword, takeHashingTurn } from './passwords'

const wrongForName = defineLimit(10, 15 * MINUTE)
/** Room for a school of a thousand, whose phones share one address. */
const wrongByAddress = defineLimit(1000, HOUR)
/** Who tries a common password on many accounts gets no further than about twice this many. */
const sameWrongPassword = defineLimit(10, DAY)
const sameAccount = defineLimit(1, DAY)

/** By the name that was typed: a common count would tell whose phone number it is. */
const attemptsOf = (name: string, browserId = '') => wrongForName(`${name}/${browserId}`)

/**
 * Weighs the accounts that a password was tried on. Mistyped ones don't count, and a right one makes up for a wrong
 * one, since schools hand out first passwords. Each counts once, if the lot falls on it: so nobody can bring the count to
 * its last step, and learn by the next try whether a certain account exists.
 */
function weigh(guess: string, { userCode }: Account, isRight: boolean) {
  const tried = sameAccount(`${guess}/${userCode}`)
  if (tried.wait()) return
  tried.add()
  if (randomInt(2)) sameWrongPassword(guess)[isRight ? 'subtract' : 'add']()
}

/** Whether the password is that of the account, if the name has one. Only wrong ones count against the limits. */
export function tryPassword(request: FastifyRequest, name: string, password: string, account?: Account) {
  const { ip } = request
  const browserId = ownBrowserId(request, account?.userCode)
  const guess = hashToken(`${ip}/${password}`)
  const counters = [attemptsOf(name, browserId), ...(browserId ? [] : [wrongByAddress(ip)])]

  function checkAttempts() {
    checkLimits(counters, '密码错误次数过多')
    if (!browserId && sameWrongPassword(guess).wait()) refuse('该密码多次有误，请核对或用手机号登录')
  }

  return takeHashingTurn(browserId ?? ip, async () => {
    checkAttempts()
    const isRight = await isPassword(password, account?.passwordHash)
    // Guesses that ran side by side may have reached the limit meanwhile.
    checkAttempts()
    if (!isRight) for (const counter of counters) counter.add()
    if (!browserId && account) weigh(guess, account, isRight)
    return isRight
  })
}

/** Those of strangers, and those of the browser that asks. */
export function forgetWrongPasswords(request: FastifyRequest, { userCode, phoneNumber }: Account) {
  for (const name of [userCode, phoneNumber]) {
    attemptsOf(name).clear()
    attemptsOf(name, ownBrowserId(request, userCode)).clear()
  }
}
