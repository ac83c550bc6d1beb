import { randomInt, randomUUID } from 'node:crypto'
import type { FastifyReply } from 'fastify'
import { wechatStandIn } from '@contract/account'
import { ownerOfPhone } from '../../kernel/accounts'
import { MINUTE } from '../../kernel/clock'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { defineLimit, spendLimits } from '../../kernel/limits'
import { ensureBrowserId } from './browserId'
import { defineGrants } from './grants'

const EXPIRED = '微信授权已失效，请重试'
const FIRST_NUMBER = '13800000103'

const authorisations = defineGrants('wechat', 10 * MINUTE)
const phoneGrants = defineGrants('wechatPhone', 10 * MINUTE)
const issuedToAddress = defineLimit(100, MINUTE)

function issue(grants: typeof authorisations, reply: FastifyReply, prefix = '') {
  spendLimits([issuedToAddress(reply.request.ip)])
  const code = randomUUID()
  grants.issue(code, `${prefix}@${ensureBrowserId(reply)}`)
  return { code }
}

/** Uses up an authorisation code. Yields the WeChat identity, "account@browser": each browser has its own accounts. */
export const takeIdentity = (code: string) => authorisations.take(code) ?? refuse(EXPIRED)

/** Uses up the grant of a phone number. Nothing proves the stand-in's numbers, so it names only one that is free. */
export function takePhoneNumber(code: string, identity: string) {
  const browser = phoneGrants.take(code)
  if (!browser || !identity.endsWith(browser)) refuse(EXPIRED)
  let phone = FIRST_NUMBER
  while (ownerOfPhone(phone)) phone = `1380${randomInt(1_000_000, 10_000_000)}`
  return phone
}

export default implement(wechatStandIn, {
  'POST /standIn/wechat/authorise': ({ fields, reply }) => ok(issue(authorisations, reply, fields.account)),
  'POST /standIn/wechat/phoneGrant': ({ reply }) => ok(issue(phoneGrants, reply)),
})
