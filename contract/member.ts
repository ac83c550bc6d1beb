import * as v from 'valibot'
import { body, data, endpoint } from './endpoint'
import { filledText, optionalText, text } from './fields'

export interface Invitation {
  inviteCode: string
  invitedCount: number
  /** Whose code the user has bound. */
  inviter: { userCode: string; nickname: string } | null
}

export interface Voucher {
  id: number
  title: string
  days: number
  /** Who gave it, or for what. */
  source: string
  expireTime: string
  isExpired: boolean
}

const code = (missing: string) => v.pipe(filledText(32, missing), v.toUpperCase())

export default {
  'POST /api/Member/invitation': endpoint({}, data<Invitation>()),
  'POST /api/Member/bindInviteCode': endpoint({ code: code('请输入好友的邀请码') }, data(), { once: true }),
  /** Makes the user a member. */
  'POST /api/Member/redeem': endpoint({ code: code('请输入兑换码') }, data(), { once: true }),
  'POST /api/Member/vouchers': endpoint({}, data<Voucher[]>()),
  /** Stands in for Apple's store: an order for a membership. */
  'POST /standIn/apple/order': endpoint({}, data<{ orderId: string }>()),
  /** Stands in for every payment provider. Like them it knows the order, which nobody can guess, and no session. */
  'POST /standIn/pay': endpoint({ orderId: text() }, data(), { open: true }),
  'POST /api/MemberRule/CallApplePayNotify': endpoint(
    { orderId: optionalText() },
    body<{ code: 'SUCCESS'; message: string }>(),
  ),
  'POST /api/MemberRule/PaySuccessCallback': endpoint({ payOrderId: text() }, data()),
}
