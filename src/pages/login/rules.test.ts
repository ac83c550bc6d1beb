/*
 * Pins down which message each sign-in form gives first, and which mobile prefixes are accepted.
 */
import { expect, test } from 'vitest'
import { validatePasswordForm, validatePhoneForm } from './rules'

// The third row is one digit short; the next four have eleven digits but an unlisted prefix.
test.each([
  ['', true, '请输入手机号'],
  ['13800000101', false, '请同意服务条款和隐私政策'],
  ['1380000010', true, '请输入正确的手机号'],
  ['12800000101', true, '请输入正确的手机号'],
  ['14200000101', true, '请输入正确的手机号'],
  ['16300000101', true, '请输入正确的手机号'],
  ['17900000101', true, '请输入正确的手机号'],
  ['16600000101', true, undefined],
  ['14700000101', true, undefined],
  ['19900000101', true, undefined],
])('phone %s, agreed %s: %s', (phone, isAgree, problem) => {
  expect(validatePhoneForm(phone, isAgree)).toBe(problem)
})

// A password of two spaces counts as empty, even without consent.
test('the password form checks both fields before the consent checkbox', () => {
  expect(validatePasswordForm('100101', '  ', false)).toBe('请输入账号和密码')
  expect(validatePasswordForm('100101', 'art12345', false)).toBe('请先同意隐私政策')
  expect(validatePasswordForm('100101', 'art12345', true)).toBeUndefined()
})
