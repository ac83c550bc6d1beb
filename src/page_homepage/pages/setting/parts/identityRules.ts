import { isIdentityNumber } from '@/utils/contact'

/** The first validation error, if any. */
export function validateIdentity(name: string, idNumber: string) {
  if (!name.trim()) return '请输入真实姓名'
  return isIdentityNumber(idNumber) ? undefined : '请输入正确的身份证号码'
}
