import type { FastifyRequest } from 'fastify'
import { DAY, HOUR, MINUTE } from '../../kernel/clock'
import { checkLimits, defineLimit } from '../../kernel/limits'
import { hashToken } from '../../kernel/sessions'
import { ownBrowserId } from './browserId'
import { isPassword, takeHashingTurn } from './passwords'

const TOO_MANY = '密码错误次数过多'

const wrongForAccount = defineLimit(10, 15 * MINUTE)
/** Room for a school of a thousand, whose phones share one address. */
const wrongByAddress = defineLimit(1000, HOUR)
/** People mistype their own passwords; who tries a common one on many accounts gets no further than this. */
const sameWrongPassword = defineLimit(20, DAY)

const attemptsOf = (account: string, browserId = '') => wrongForAccount(`${account}/${browserId}`)

/** Whether the password fits the hash. Only wrong ones count against the limits. */
export function tryPassword(request: FastifyRequest, account: string, password: string, hash?: string) {
  const { ip } = request
  const browserId = ownBrowserId(request, account)
  const forAccount = attemptsOf(account, browserId)
  const counters = browserId
    ? [forAccount]
    : [forAccount, wrongByAddress(ip), sameWrongPassword(hashToken(`${ip}/${password}`))]
  return takeHashingTurn(browserId ?? ip, async () => {
    checkLimits(counters, TOO_MANY)
    const isRight = await isPassword(password, hash)
    // Guesses that ran side by side may have reached the limit meanwhile.
    checkLimits(counters, TOO_MANY)
    if (!isRight) for (const counter of counters) counter.add()
    return isRight
  })
}

/** Those of strangers, and those of the browser that asks. */
export function forgetWrongPasswords(request: FastifyRequest, userCode: string) {
  attemptsOf(userCode).clear()
  attemptsOf(userCode, ownBrowserId(request, userCode)).clear()
}
