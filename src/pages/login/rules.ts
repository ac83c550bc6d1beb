/**
 * Validates both sign-in forms, returning one message to show, or undefined when the input passes.
 */
const MOBILE = /^1(?:3\d|4[014-9]|5\d|6[25-9]|7[0-8]|8\d|9\d)\d{8}$/

/** The phone form's first validation error, if any. */
export function validatePhoneForm(phone: string, isAgree: boolean) {
  if (!phone) return '请输入手机号'
  // Comes before the format check, so a malformed number without consent gets this message.
  if (!isAgree) return '请同意服务条款和隐私政策'
  return MOBILE.test(phone) ? undefined : '请输入正确的手机号'
}

export function validatePasswordForm(account: string, password: string, isAgree: boolean) {
  if (!account.trim() || !password.trim()) return '请输入账号和密码'
  return isAgree ? undefined : '请先同意隐私政策'
}
