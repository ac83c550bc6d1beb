/*
 * Checks the matching of keywords and the counting of results on three small entries.
 */
import { describe, expect, it } from 'vitest'
import type { TermEntry } from '@contract/music/terms'
import { countByCategory, findEntries } from './termSearch'

const entries: TermEntry[] = [
  { id: '1', title: 'C++ 和弦', category: 'theory' },
  { id: '2', title: '钢琴', brief: '键盘乐器', category: 'instruments', tags: ['Piano'] },
  { id: '3', title: '肖邦', brief: '钢琴诗人', category: 'composers' },
]

describe('findEntries', () => {
  // '钢琴' is the title of one entry and part of another's brief. 'c++' is matched as plain text,
  // not as a pattern, and a trailing space counts as part of the keyword.
  it.each([
    ['钢琴', '', ['2', '3']],
    ['钢琴', 'composers', ['3']],
    ['PIANO', '', ['2']],
    ['c++', '', ['1']],
    ['钢琴 ', '', []],
  ])('finds "%s" in category "%s"', (keyword, category, ids) => {
    expect(findEntries(entries, keyword, category).map(({ id }) => id)).toEqual(ids)
  })
})

it('counts categories in the order of the results', () => {
  // Spreading the map gives pairs in the order of first occurrence.
  expect([...countByCategory([entries[2]!, entries[1]!, entries[2]!])]).toEqual([
    ['composers', 2],
    ['instruments', 1],
  ])
})
