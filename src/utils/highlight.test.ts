/*
 * Checks marking and shortening together by flattening the runs into one string, where brackets
 * stand for a mark.
 */
import { expect, it } from 'vitest'
import { highlightText } from './highlight'

const marked = (runs: ReturnType<typeof highlightText>) =>
  runs.map(({ text, mark }) => (mark ? `[${text}]` : text)).join('')

// The text is cut before it is searched: with limit 4 the match "四五" loses its second half and
// stays unmarked.
it.each([
  ['Allegro allegro', 'ALLEGRO', undefined, '[Allegro] [allegro]'],
  ['a+b (c) a+b', 'a+b', undefined, '[a+b] (c) [a+b]'],
  ['a.bc', '.', 3, 'a[.]b...'],
  ['一二三四五', '四五', 4, '一二三四...'],
  ['一二三四', '', 4, '一二三四'],
  ['', '四', 4, ''],
  ['<b>x</b>', 'b', undefined, '<[b]>x</[b]>'],
])('marks "%s" for "%s"', (text, keyword, limit, expected) => {
  expect(marked(highlightText(text, keyword, limit))).toBe(expected)
})

const filler = (count: number) => '音'.repeat(count)

// A limit of 60 less 4 matched letters leaves 28 on either side. With limit 2 that half is -1, so
// the window shrinks to "bc", which no longer matches.
it.each([
  ['in the middle', `${filler(150)}abcd${filler(46)}`, 60, `...${filler(28)}[abcd]${filler(28)}...`],
  ['at the start', `abcd${filler(196)}`, 60, `[abcd]${filler(28)}...`],
  ['missing', filler(200), 60, `${filler(60)}...`],
  ['longer than the limit', 'xabcdx', 2, '...bc...'],
  ['among emoji', '🎹🎹🎹abcd🎻🎻', 6, '...🎹[abcd]🎻...'],
])('cuts a long text around a match that is %s', (_case, text, limit, expected) => {
  expect(marked(highlightText(text, 'abcd', limit, 'match'))).toBe(expected)
})
