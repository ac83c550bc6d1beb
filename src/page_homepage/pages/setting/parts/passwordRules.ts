const classes = [/[A-Za-z]/, /\d/, /[!@#$%^&*(),.?":{}|<>]/]

/** 0 if too short, otherwise the number of character classes used. */
export const passwordStrength = (password: string) =>
  password.length < 8 ? 0 : classes.filter((characters) => characters.test(password)).length

export interface PasswordForm {
  /** Absent where no old password is asked for. */
  oldPassword?: string
  newPassword: string
  confirmPassword: string
}

/** The first validation error, if any. */
export function validatePasswordForm({ oldPassword, newPassword, confirmPassword }: PasswordForm) {
  if (!newPassword) return '请输入密码'
  if (newPassword.length < 8) return '密码长度不能少于8位'
  if (newPassword.length > 20) return '密码长度不能超过20位'
  if (passwordStrength(newPassword) < 2) return '密码需包含字母、数字、特殊符号中的至少2种'
  if (confirmPassword !== newPassword) return '两次输入的密码不一致'
  if (oldPassword === '') return '请输入原密码'
  return undefined
}
