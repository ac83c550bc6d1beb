import { emails } from '@contract/account'
import { updateAccount } from '../../kernel/accounts'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { checkCode, dropCode, sendCode } from './smsCodes'

const purposeOf = (type: string) => `email${type}`

export default implement(emails, {
  'POST /user/getMyEmail': ({ user }) => ok({ email: user.email }),
  'POST /user/sendEmailCode': ({ fields: { email, type } }) => {
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) refuse('请输入正确的邮箱', 202)
    sendCode(email, purposeOf(type))
    return ok()
  },
  'POST /user/SetEmail': ({ fields: { email, emailCode, type }, user }) => {
    if (!checkCode(email, purposeOf(type), emailCode)) refuse('验证码错误', 203)
    dropCode(email, purposeOf(type))
    updateAccount(user.userCode, { email: type === '2' && email === user.email ? '' : email })
    return ok()
  },
})
