import { body, data, endpoint } from './endpoint'
import { optionalText, text } from './fields'

export default {
  'POST /api/MemberRule/CallApplePayNotify': endpoint(
    { orderId: optionalText() },
    body<{ code: 'SUCCESS'; message: string }>(),
  ),
  'POST /api/MemberRule/PaySuccessCallback': endpoint({ payOrderId: text() }, data()),
}
