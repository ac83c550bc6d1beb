/*
 * Checks the shared word list as it is loaded, then emptied, then refilled, in that order.
 */
import { expect, it } from 'vitest'
import { addWords, clearWords, containsSensitiveWords, maskSensitiveWords } from './contentFilter'

it('masks listed words literally, in any letter case and in list order', () => {
  expect(containsSensitiveWords('不找代考')).toBe(true)
  clearWords()
  expect(containsSensitiveWords('不找代考')).toBe(false)
  addWords(['a.b', ' ', '答案', '卖答案'])
  // 答案 comes first and leaves 卖**, which 卖答案 no longer matches.
  expect(maskSensitiveWords('A.B axb 卖答案')).toBe('*** axb 卖**')
})
