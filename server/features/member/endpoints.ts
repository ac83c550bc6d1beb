import contract from '@contract/member'
import { updateAccount } from '../../kernel/accounts'
import { implement, ok } from '../../kernel/endpoint'
import { defineProduct, payOrder } from './orders'

const MEMBERSHIP_CENTS = 3000

const membership = defineProduct('membership', ({ payer }) => updateAccount(payer, { isVip: '1' }))

export default implement(contract, {
  'POST /standIn/apple/order': ({ user }) => ok({ orderId: membership.issue(user.userCode, MEMBERSHIP_CENTS) }),
  'POST /standIn/pay': ({ fields }) => {
    payOrder(fields.orderId)
    return ok()
  },
  'POST /api/MemberRule/CallApplePayNotify': ({ fields, user }) => {
    membership.requirePaid(fields.orderId, user.userCode)
    return { code: 'SUCCESS' as const, message: '支付成功' }
  },
  'POST /api/MemberRule/PaySuccessCallback': ({ fields, user }) => {
    membership.confirm(fields.payOrderId, user.userCode)
    return ok()
  },
})
