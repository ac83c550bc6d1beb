/*
 * Checks how a typed score is tidied, averaged and admitted for submission.
 */
import { expect, it } from 'vitest'
import { checkEntry, problemOf, totalOf } from './scoreRules'

// A number out of range stays in the field beside its message, while 1e2 is emptied, although
// Number would read it as 100.
it.each([
  ['85.5', '86', undefined],
  ['007', '7', undefined],
  ['1e2', '', '请输入有效的数字'],
  ['-3', '-3', '请输入0-100之间的分数'],
  ['101', '101', '请输入0-100之间的分数'],
])('an entry of %s becomes %s', (typed, text, problem) => {
  expect(checkEntry(typed)).toEqual({ text, problem })
})

it('averages what is filled in, counts 0 as a score, and submits only four valid ones', () => {
  const three = { 能力得分: '0', 技术得分: '90', 情绪得分: '80', 作品得分: '' }
  // (0 + 90 + 80) / 3 is 56.67, rounded to 57; the empty field isn't part of the divisor.
  expect(totalOf(three)).toBe(57)
  expect(problemOf(three, true)).toBe('请完整填写所有评分项')
  expect(problemOf({ ...three, 作品得分: '-3' }, true)).toBe('请确保所有分数在0-100之间')
  expect(problemOf({ ...three, 作品得分: '100' }, true)).toBeUndefined()
  expect(problemOf({ 综合得分: '101' }, false)).toBe('请确保分数在0-100之间')
})
