/*
 * Notes which user paid an order, then makes that user a VIP. The notice has to arrive before the
 * callback, which is refused unless the order is recorded for the same user.
 */
import { ok, refuse, text, type Endpoints } from '../kernel/endpoint'
import { resettable } from '../kernel/state'

/** Who has paid an order. */
const payers = resettable(() => new Map<string, string>())

export default {
  'POST /api/MemberRule/CallApplePayNotify': ({ fields, user }) => {
    payers.current.set(text(fields.orderId), user.userCode)
    return { code: 'SUCCESS', message: '支付成功' }
  },
  'POST /api/MemberRule/PaySuccessCallback': ({ fields, user }) => {
    if (payers.current.get(text(fields.payOrderId)) !== user.userCode) return refuse('订单尚未支付', 202)
    user.isVip = '1'
    return ok()
  },
} satisfies Endpoints
