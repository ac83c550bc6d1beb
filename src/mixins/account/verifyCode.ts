import { checkPhoneCode, sendArtPhoneCode, type SmsCodeType } from '@/interface/account/security'
import { useAction } from '@/mixins/action'
import { useCodeSender } from './codeSender'

/** Verifies a phone number by SMS, for one purpose. */
export function useVerifyCode(type: SmsCodeType, phone: () => string) {
  const sender = useCodeSender({
    purpose: type,
    receiver: phone,
    send: (phoneNumber) => sendArtPhoneCode(phoneNumber, type),
  })
  const { isBusy: isChecking, run } = useAction()

  const verifyPhoneCode = (code: string, loading?: string) =>
    run({
      loading,
      send: () => checkPhoneCode(phone(), code, type),
      done: () => sender.stop(),
      failure: '验证码错误',
      unreachable: '验证失败，请重试',
    })

  return { sender, verifyPhoneCode, isChecking }
}
