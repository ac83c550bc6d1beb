import { ok, refuse, text, type Endpoints } from '../kernel/endpoint'
import { checkCode, dropCode, sendCode } from '../kernel/smsCodes'

const purposeOf = (type: unknown) => `email${type}`

export default {
  'POST /user/getMyEmail': ({ user }) => ok({ email: user.email }),
  'POST /user/sendEmailCode': ({ fields }) => {
    const email = text(fields.email)
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) return refuse('请输入正确的邮箱', 202)
    sendCode(email, purposeOf(fields.type))
    return ok()
  },
  /** Type "2" names another address to replace the bound one, or the bound one itself to free the account of it. */
  'POST /user/SetEmail': ({ fields, user }) => {
    const email = text(fields.email)
    if (!checkCode(email, purposeOf(fields.type), fields.emailCode)) return refuse('验证码错误', 203)
    dropCode(email, purposeOf(fields.type))
    user.email = fields.type === '2' && email === user.email ? '' : email
    return ok()
  },
} satisfies Endpoints
