import { randomInt } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { HOUR, MINUTE } from '../../kernel/clock'
import { refuse } from '../../kernel/endpoint'
import { checkLimits, defineLimit, spendLimits } from '../../kernel/limits'
import { onReset } from '../../kernel/reset'
import { hashToken } from '../../kernel/sessions'
import { hasTestControls } from '../../kernel/settings'
import { defineGrants } from './grants'

/** A code counts for one phone number or e-mail address and one purpose; with `userCode`, for that account alone. */
interface Delivery {
  receiver: string
  purpose: string
  userCode?: string
}

const LIFETIME = 10 * MINUTE
const CODES_KEPT_FOR_TESTS = 100

const codes = defineGrants('code', LIFETIME)

const sentToReceiver = defineLimit(5, 15 * MINUTE)
const sentByAccount = defineLimit(10, 15 * MINUTE)
const sentByAddress = defineLimit(30, 15 * MINUTE)
const wrongForCode = defineLimit(5, LIFETIME)
const wrongForReceiver = defineLimit(15, HOUR)
const wrongByAddress = defineLimit(50, 15 * MINUTE)

let latest: { receiver: string; code: string }[] = []
onReset(() => (latest = []))

/** Known under test controls only. */
export const lastCode = (receiver?: string) => latest.find((sent) => sent.receiver === receiver)?.code ?? ''

const keyOf = ({ receiver, purpose, userCode = '' }: Delivery) => `${purpose}/${userCode}/${receiver}`

const sentCounters = ({ ip }: FastifyRequest, { receiver, userCode }: Delivery) => [
  sentToReceiver(receiver.toLowerCase()),
  sentByAddress(ip),
  ...(userCode ? [sentByAccount(userCode)] : []),
]

/** Without a mobile network or a mail server, the terminal receives the code. */
export function sendCode(request: FastifyRequest, delivery: Delivery) {
  spendLimits(sentCounters(request, delivery), '验证码发送过于频繁')
  const { receiver } = delivery
  const code = String(randomInt(100_000, 1_000_000))
  codes.issue(keyOf(delivery), hashToken(code))
  wrongForCode(keyOf(delivery)).clear()
  if (hasTestControls) latest = [{ receiver, code }, ...latest].slice(0, CODES_KEPT_FOR_TESTS)
  console.log(`短信 ${receiver}：验证码 ${code}`)
}

/** Runs `work` for the right code and refuses any other. The code is used up unless `work` refuses. */
export function withCode<Result>(
  request: FastifyRequest,
  { code, refusalCode = 202, ...delivery }: Delivery & { code: string; refusalCode?: number },
  work: () => Result,
) {
  const key = keyOf(delivery)
  const [byAddress, forReceiver] = [wrongByAddress(request.ip), wrongForReceiver(delivery.receiver.toLowerCase())]
  checkLimits([byAddress, forReceiver], '验证码错误次数过多')
  if (wrongForCode(key).wait()) refuse('验证码错误次数过多，请重新获取', refusalCode)

  const expected = codes.take(key)
  if (expected !== hashToken(code)) {
    // Where there is no code to guess, a stranger's tries must not lock the receiver out.
    for (const counter of expected ? [byAddress, forReceiver, wrongForCode(key)] : [byAddress]) counter.add()
    refuse('验证码错误', refusalCode)
  }
  const result = work()
  // A code that its receiver used was wanted: only the others count against the limits.
  for (const counter of sentCounters(request, delivery)) counter.subtract()
  return result
}
