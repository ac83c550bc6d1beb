/*
 * Checks that the history stays ordered, free of repeats and within its limit.
 */
import { expect, it } from 'vitest'
import { withQuery } from './searchHistory'

it('puts a repeated query first and drops the oldest', () => {
  expect(withQuery(['a', 'b', 'c'], 'b', 3)).toEqual(['b', 'a', 'c'])
  expect(withQuery(['a', 'b', 'c'], 'd', 3)).toEqual(['d', 'a', 'b'])
})
