/*
 * Checks which reason a candidate is refused for, with "me" as the user's own code and "x" always
 * holding the other role.
 */
import { expect, it } from 'vitest'
import { refusalOf } from './selectionRules'

const person = (auserCode: string, isSchoolAdminValue = 1001) => ({
  auserCode,
  nickName: '',
  icon: '',
  isSchoolAdminValue,
})

it.each([
  ['examinee', person('me'), '', '不能添加自己为考生'],
  ['examinee', person('x'), 'x', '该用户已经是评委，不能重复添加'],
  ['judge', person('a', 101), '', '评委不能添加考生身份'],
  ['judge', person('f'), 'abcde', '最多只能选择5个评委'],
  ['examinee', person('a'), 'a', '该用户已被选择'],
  ['examinee', person('f'), 'abcde', undefined],
] as const)('picking a %s: case %#', (role, candidate, chosen, refusal) => {
  // Each letter is one chosen person, so "abcde" fills the judges' limit of 5 but not the
  // examinees' 100.
  const selection = { role, selected: [...chosen].map((code) => person(code)), excluded: [person('x')] }
  expect(refusalOf(candidate, selection, 'me')).toBe(refusal)
})
