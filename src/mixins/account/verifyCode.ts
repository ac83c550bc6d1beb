import { checkPhoneCode, sendArtPhoneCode, type SmsCodeType } from '@/interface/account/security'
import { useAction } from '@/mixins/action'
import { useCountdown } from '@/mixins/countdown'

/** Verifies a phone number by SMS. The countdown is shared app-wide and survives reopening the page. */
export function useVerifyCode(ownNumber?: () => string | undefined) {
  const { seconds: countdown, start, forget } = useCountdown('verifyCodeCountdown', ownNumber)
  const sending = useAction()
  const checking = useAction()

  const sendPhoneCode = async (phoneNumber: string, type: SmsCodeType) =>
    !countdown.value &&
    sending.run({
      send: () => sendArtPhoneCode(phoneNumber, type),
      done: start,
      success: '验证码已发送',
      failure: '发送失败',
      unreachable: '发送失败，请重试',
    })

  const verifyPhoneCode = (phoneNumber: string, code: string, type: SmsCodeType, loading?: string) =>
    checking.run({
      loading,
      send: () => checkPhoneCode(phoneNumber, code, type),
      done: forget,
      failure: '验证码错误',
      unreachable: '验证失败，请重试',
    })

  return { countdown, sendPhoneCode, verifyPhoneCode, isChecking: checking.isBusy }
}
