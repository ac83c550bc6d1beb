/*
 * Connects the member routes to invitations, benefits and orders, passing on the signed-in user's
 * code where a route acts for that user. Membership is reached in two ways, by redeeming a code or
 * through an order for the membership product, and both end in the same grant.
 */
import contract from '@contract/member'
import { MINUTE } from '../../kernel/clock'
import { implement, ok } from '../../kernel/endpoint'
import { defineLimit, spendLimits } from '../../kernel/limits'
import { grantMembership, redeemCode, vouchersOf } from './benefits'
import { bindInviteCode, invitationOf } from './invitations'
import { defineProduct, payOrder } from './orders'

const MEMBERSHIP_CENTS = 3000

const membership = defineProduct('membership', ({ payer }) => grantMembership(payer))
/** Against guessing codes. */
const codeAttempts = defineLimit(20, 10 * MINUTE)

export default implement(contract, {
  'POST /api/Member/invitation': ({ user }) => ok(invitationOf(user.userCode)),
  'POST /api/Member/bindInviteCode': ({ fields, user }) => {
    // Spent before the code is looked at, so that failed attempts count too. Binding and redeeming
    // share one allowance per user: 15 tries here leave 5 for the other within the ten minutes.
    spendLimits([codeAttempts(user.userCode)])
    bindInviteCode(user.userCode, fields.code)
    return ok()
  },
  'POST /api/Member/redeem': ({ fields, user }) => {
    spendLimits([codeAttempts(user.userCode)])
    redeemCode(user.userCode, fields.code)
    return ok()
  },
  'POST /api/Member/vouchers': ({ user }) => ok(vouchersOf(user.userCode)),
  'POST /standIn/apple/order': ({ user }) => ok({ orderId: membership.issue(user.userCode, MEMBERSHIP_CENTS) }),
  'POST /standIn/pay': ({ fields }) => {
    payOrder(fields.orderId)
    return ok()
  },
  'POST /api/MemberRule/CallApplePayNotify': ({ fields, user }) => {
    // The reply below reports success unconditionally, so this check has to come first.
    membership.requirePaid(fields.orderId, user.userCode)
    return { code: 'SUCCESS' as const, message: '支付成功' }
  },
  'POST /api/MemberRule/PaySuccessCallback': ({ fields, user }) => {
    membership.confirm(fields.payOrderId, user.userCode)
    return ok()
  },
})
