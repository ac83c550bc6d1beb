import type { FastifyRequest } from 'fastify'
import { MINUTE } from '../../kernel/clock'
import { checkLimits, defineLimit } from '../../kernel/limits'
import { isPassword } from './passwords'

const TOO_MANY = '密码错误次数过多'

const wrongForAccount = defineLimit(10, 15 * MINUTE)
const wrongByAddress = defineLimit(50, 15 * MINUTE)

const queues = new Map<string, Promise<unknown>>()

/** One hash at a time for an address, so that a burst of guesses meets the limit before it fills the thread pool. */
async function queued<Result>(address: string, work: () => Promise<Result>) {
  const result = (queues.get(address) ?? Promise.resolve()).then(work, work)
  queues.set(address, result)
  try {
    return await result
  } finally {
    if (queues.get(address) === result) queues.delete(address)
  }
}

/** Whether the password fits the hash. Only wrong ones count against the limits. */
export function tryPassword({ ip }: FastifyRequest, account: string, password: string, hash?: string) {
  const counters = [wrongForAccount(account), wrongByAddress(ip)]
  return queued(ip, async () => {
    checkLimits(counters, TOO_MANY)
    const isRight = await isPassword(password, hash)
    // Guesses from other addresses may have reached the limit meanwhile.
    checkLimits(counters, TOO_MANY)
    if (!isRight) for (const counter of counters) counter.add()
    return isRight
  })
}

export const forgetWrongPasswords = (userCode: string) => wrongForAccount(userCode).clear()
