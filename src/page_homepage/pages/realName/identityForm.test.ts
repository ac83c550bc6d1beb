/*
 * Checks which message each wrong name or ID number gets, and how a number is masked.
 */
import { expect, test } from 'vitest'
import { maskIdentityNumber, validateField } from './identityForm'

// The rejected number is one character short, with 17 instead of 18, while a lower-case x at the
// end is accepted.
test.each([
  ['name', '', '请填写姓名'],
  ['name', 'Anna', '姓名必须为中文'],
  ['name', '李', '不低于2个字符'],
  ['name', '李'.repeat(17), '姓名文字过长'],
  ['name', '阿依古丽·买买提', undefined],
  ['idCardNub', '', '身份证不能为空'],
  ['idCardNub', '4201021988051200X', '身份证号码格式不正确'],
  ['idCardNub', '42010219880512002x', undefined],
] as const)('%s "%s": %s', (field, text, problem) => expect(validateField(field, text)).toBe(problem))

test('masks the middle of an ID number and leaves a malformed one unchanged', () => {
  expect(maskIdentityNumber('42010219880512002X')).toBe('420102********002X')
  expect(maskIdentityNumber('420102ABCD0512002X')).toBe('420102ABCD0512002X')
})
