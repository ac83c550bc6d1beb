import { checkPhoneCode, sendArtPhoneCode, type SmsCodeType } from '@/interface/account/security'
import { useAction } from '@/mixins/action'
import type { Attempt } from '@/utils/attempt'
import { useCodeSender } from './codeSender'

/** Verifies a phone number by SMS, for one purpose. */
export function useVerifyCode(type: SmsCodeType, phone: () => string) {
  const sender = useCodeSender({
    purpose: type,
    receiver: phone,
    send: (phoneNumber) => sendArtPhoneCode(phoneNumber, type),
  })
  const { isBusy: isChecking, run } = useAction()

  /** A check that is part of a longer press belongs to that one's attempt. */
  const verifyPhoneCode = (code: string, { loading, attempt }: { loading?: string; attempt?: Attempt } = {}) =>
    run({
      loading,
      send: (own) => checkPhoneCode(phone(), code, type, attempt ?? own),
      done: () => sender.stop(),
      failure: '验证码错误',
      unreachable: '验证失败，请重试',
    })

  return { sender, verifyPhoneCode, isChecking }
}
