import { body, data, endpoint } from './endpoint'
import { optionalText, text } from './fields'

export default {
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
