/*
 * Covers three display helpers for posts: splitting topics from text, choosing a picture's box and
 * shortening counts. The cases sit mostly on the borders, where a small change would show first.
 */
import { describe, expect, it } from 'vitest'
import { formatCount } from './formatCount'
import { getSingleRatioClass } from './pictureBox'
import { splitTopics } from './post'

describe('splitTopics', () => {
  it.each([
    ['今天#练琴#很累 #艺考#', '7,9', '今天很累', ['7练琴', '9艺考']],
    ['今天#练琴# ', '', '今天#练琴#', []],
    ['F#小调#练琴# ', '7', 'F#小调', ['7练琴']],
    ['F#和C#都难 #练琴#', ',7', 'F#和C#都难', ['7练琴']],
  ])('%s with the ids "%s"', (content, hashtagStr, text, topics) => {
    const split = splitTopics({ content, hashtagStr })
    expect([split.text, split.topics.map(({ id, name }) => id + name)]).toEqual([text, topics])
  })

  it('cuts after the limit, never inside a character or a topic', () => {
    const brief = (content: string) => splitTopics({ content, hashtagStr: '7' }, 50)
    // Each of these emoji takes two UTF-16 units, so a limit counted by string length would cut at
    // 25.
    expect(brief('🎻'.repeat(50))).toMatchObject({ text: '🎻'.repeat(50), hasMore: false })
    expect(brief('🎻'.repeat(51))).toMatchObject({ text: '🎻'.repeat(50), hasMore: true })
    // Text and topic make 52 characters, yet the topic survives whole.
    expect(brief(`${'啊'.repeat(48)}#练琴#`)).toMatchObject({ text: '啊'.repeat(48), topics: [{ name: '练琴' }] })
  })
})

// The ratios 1.05, 1.2 and 0.85 are inclusive limits. 1.1 falls in the gap between two boxes, and
// a height of 0 gives no usable ratio.
it.each([
  ['_105-100.png', 'ratio-1x1'],
  ['_1920-1080.jpg?t=1', 'ratio-16x9'],
  ['_120-100.jpg', 'ratio-4x3'],
  ['_1080-1920.jpg', 'ratio-9x16'],
  ['_85-100.jpg', 'ratio-3x4'],
  ['_110-100.jpg', 'ratio-default'],
  ['_100-0.jpg', 'ratio-default'],
  ['.jpg', 'ratio-default'],
])('a picture named a%s gets the box %s', (ending, box) => {
  expect(getSingleRatioClass(`/uploads/a${ending}`)).toBe(box)
})

it('shortens counts', () => {
  // 9999 rounds up to "10.0k", because the unit is chosen before rounding.
  expect([undefined, 999, '1500', 9999, 12_345].map(formatCount)).toEqual(['0', '999', '1.5k', '10.0k', '1.2w'])
})
