/*
 * Sends a code to an e-mail address and, once it is entered, binds or unbinds that address. Both
 * steps build the same delivery, so a code fits one address, type and account.
 */
import { emails } from '@contract/account'
import { updateAccount, type Account } from '../../kernel/accounts'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { sendCode, withCode } from './codes'

const deliveryOf = ({ email, type }: { email: string; type: string }, { userCode }: Account) => ({
  receiver: email,
  purpose: `email${type}`,
  userCode,
})

export default implement(emails, {
  'POST /user/getMyEmail': ({ user }) => ok({ email: user.email }),
  'POST /user/sendEmailCode': ({ fields, user, request }) => {
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(fields.email)) refuse('请输入正确的邮箱', 202)
    sendCode(request, deliveryOf(fields, user))
    return ok()
  },
  'POST /user/SetEmail': ({ fields, user, request }) => {
    // Type 2 with the address already bound stores an empty one; any other address replaces the
    // old.
    const email = fields.type === '2' && fields.email === user.email ? '' : fields.email
    withCode(request, { ...deliveryOf(fields, user), code: fields.emailCode, refusalCode: 203 }, () =>
      updateAccount(user.userCode, { email }),
    )
    return ok()
  },
})
