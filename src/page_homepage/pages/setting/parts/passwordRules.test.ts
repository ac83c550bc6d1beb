/*
 * Pins down the strength scores and the order in which the password form reports its problems.
 */
import { expect, test } from 'vitest'
import { validatePasswordForm, passwordStrength } from './passwordRules'

// A hyphen, an underscore, a space and Chinese characters belong to no class but count towards the
// length, so the last row scores 1.
test.each([
  ['', 0],
  ['abcd123', 0],
  ['abcdefgh', 1],
  ['abcd1234', 2],
  ['ab cd12 ', 2],
  ['abcd123!', 3],
  ['abc-_ 密码', 1],
])('the strength of "%s" is %i', (password, strength) => expect(passwordStrength(password)).toBe(strength))

// Each form breaks the expected rule and often later ones too, which fixes the order of the
// checks. An absent old password passes, an empty one does not.
test.each([
  [{ newPassword: '', confirmPassword: '' }, '请输入密码'],
  [{ newPassword: 'abcd123', confirmPassword: '' }, '密码长度不能少于8位'],
  [{ newPassword: 'abcd1234'.repeat(3), confirmPassword: '' }, '密码长度不能超过20位'],
  [{ newPassword: 'abcdefgh', confirmPassword: '' }, '密码需包含字母、数字、特殊符号中的至少2种'],
  [{ newPassword: 'abcd1234', confirmPassword: '' }, '两次输入的密码不一致'],
  [{ newPassword: 'abcd1234', confirmPassword: 'abcd1235', oldPassword: '' }, '两次输入的密码不一致'],
  [{ newPassword: 'abcd1234', confirmPassword: 'abcd1234', oldPassword: '' }, '请输入原密码'],
  [{ newPassword: 'abcd1234', confirmPassword: 'abcd1234', oldPassword: 'x' }, undefined],
  [{ newPassword: 'abcd1234', confirmPassword: 'abcd1234' }, undefined],
])('%o: %s', (form, problem) => expect(validatePasswordForm(form)).toBe(problem))
