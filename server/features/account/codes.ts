import { randomInt } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { ownerOfPhone } from '../../kernel/accounts'
import { HOUR, MINUTE } from '../../kernel/clock'
import { refuse } from '../../kernel/endpoint'
import { checkLimits, defineLimit, spendLimits } from '../../kernel/limits'
import { onReset } from '../../kernel/reset'
import { hashToken } from '../../kernel/sessions'
import { hasTestControls } from '../../kernel/settings'
import { ownBrowserId } from './browserId'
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
/** By address there is room for a school of a thousand, whose phones share one. */
const sentByAddress = defineLimit(1000, HOUR)
const wrongForCode = defineLimit(5, LIFETIME)
const wrongForReceiver = defineLimit(15, HOUR)
const wrongByAddress = defineLimit(1000, HOUR)

let latest: { receiver: string; code: string }[] = []
onReset(() => (latest = []))

/** Known under test controls only. */
export const lastCode = (receiver?: string) => latest.find((sent) => sent.receiver === receiver)?.code ?? ''

/** What counts for a delivery: by itself in a browser of the receiver's, else together with all strangers. */
function scopeOf(request: FastifyRequest, { receiver, purpose, userCode }: Delivery) {
  const browserId = ownBrowserId(request, userCode ?? ownerOfPhone(receiver)?.userCode)
  const asker = `${receiver.toLowerCase()}/${browserId ?? ''}`
  return {
    key: `${purpose}/${userCode ?? ''}/${asker}`,
    sent: [
      sentToReceiver(asker),
      ...(browserId ? [] : [sentByAddress(request.ip)]),
      ...(userCode ? [sentByAccount(userCode)] : []),
    ],
    wrong: browserId ? [] : [wrongByAddress(request.ip)],
    wrongForReceiver: wrongForReceiver(asker),
  }
}

/** Without a mobile network or a mail server, the terminal receives the code. */
export function sendCode(request: FastifyRequest, delivery: Delivery) {
  const { receiver } = delivery
  const { key, sent } = scopeOf(request, delivery)
  spendLimits(sent, '验证码发送过于频繁')
  const code = String(randomInt(100_000, 1_000_000))
  codes.issue(key, hashToken(code))
  wrongForCode(key).clear()
  if (hasTestControls) latest = [{ receiver, code }, ...latest].slice(0, CODES_KEPT_FOR_TESTS)
  console.log(`短信 ${receiver}：验证码 ${code}`)
}

/** Runs `work` for the right code and refuses any other. The code is used up unless `work` refuses. */
export function withCode<Result>(
  request: FastifyRequest,
  { code, refusalCode = 202, ...delivery }: Delivery & { code: string; refusalCode?: number },
  work: () => Result,
) {
  const { key, sent, wrong, wrongForReceiver: forReceiver } = scopeOf(request, delivery)
  checkLimits([...wrong, forReceiver], '验证码错误次数过多')
  if (wrongForCode(key).wait()) refuse('验证码错误次数过多，请重新获取', refusalCode)

  const expected = codes.take(key)
  if (expected !== hashToken(code)) {
    // Where there is no code to guess, a stranger's tries must not lock the receiver out.
    for (const counter of expected ? [...wrong, forReceiver, wrongForCode(key)] : wrong) counter.add()
    refuse('验证码错误', refusalCode)
  }
  const result = work()
  // A code that its receiver used was wanted: only the others count against the limits.
  for (const counter of sent) counter.subtract()
  return result
}
