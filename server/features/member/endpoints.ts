import { eq } from 'drizzle-orm'
import contract from '@contract/member'
import { updateAccount } from '../../kernel/accounts'
import { db } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { memberOrders } from './tables'

export default implement(contract, {
  'POST /api/MemberRule/CallApplePayNotify': ({ fields, user }) => {
    db.insert(memberOrders).values({ id: fields.orderId, payer: user.userCode }).onConflictDoNothing().run()
    return { code: 'SUCCESS' as const, message: '支付成功' }
  },
  'POST /api/MemberRule/PaySuccessCallback': ({ fields, user }) => {
    const order = db.select().from(memberOrders).where(eq(memberOrders.id, fields.payOrderId)).get()
    if (order?.payer !== user.userCode) refuse('订单尚未支付', 202)
    updateAccount(user.userCode, { isVip: '1' })
    return ok()
  },
})
