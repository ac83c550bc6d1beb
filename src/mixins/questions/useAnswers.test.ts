/*
 * Checks the plays a question starts with when nothing is saved: a missing count means 3, but an
 * explicit 0 stays 0.
 */
import { expect, it } from 'vitest'
import { shallowRef } from 'vue'
import { question } from '@/common/questions/question.fixture'
import { useAnswers } from './useAnswers'

it.each([
  [undefined, 3],
  [null, 3],
  ['2', 2],
  [0, 0],
])('a playCount of %s allows %i plays', (playCount, plays) => {
  const shown = shallowRef({ index: 0, question: question('A', { playCount: playCount as never }), picture: {} })
  expect(useAnswers(shown).playsLeft.value).toBe(plays)
})
