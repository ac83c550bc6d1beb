import type { Attempt } from '@/utils/attempt'
import { $post, listOf, recordOf } from '@/utils/request'

/** Whether Apple has confirmed a payment to the server. */
export async function callApplePayNotify(result: object) {
  const reply = await $post('/api/MemberRule/CallApplePayNotify', result)
  return String(reply?.code) === 'SUCCESS'
}

/** Whether the membership paid for by an order is active. */
export async function paySuccessCallback(payOrderId: string) {
  const reply = await $post('/api/MemberRule/PaySuccessCallback', { payOrderId })
  return reply?.code === 200
}

export const getInvitation = () => recordOf($post('/api/Member/invitation'), 'inviteCode')

export const bindInviteCode = (code: string, attempt: Attempt) => $post('/api/Member/bindInviteCode', { code }, attempt)

export const redeemCode = (code: string, attempt: Attempt) => $post('/api/Member/redeem', { code }, attempt)

export const getVouchers = () => listOf($post('/api/Member/vouchers'), 'id', 'title')
