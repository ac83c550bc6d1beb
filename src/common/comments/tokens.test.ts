/*
 * Checks mentions and topics on both sides of publishing: how edits treat them in a draft, and how
 * posts and comments split into runs afterwards. The draft cases are strings with a marked caret,
 * which `editOf` turns into edits.
 */
import { describe, expect, it } from 'vitest'
import { commentRuns, postRuns } from './linkedRuns'
import { cutToLimit, deleteWholeTokens, withMention } from './tokens'

/** "|" marks the caret. */
const editOf = (marked: string) => ({ text: marked.replace('|', ''), caret: marked.indexOf('|') })

describe('deleting in a text with tokens', () => {
  // Columns: case, text before, edit, expected result, names deleted. In the third row the caret
  // is at 5 and one character is gone, so the deletion spans 5 to 6; it touches the topic at 2 to
  // 6, and the cut starts at 2.
  it.each([
    ['the blank of a mention', '你好 @小林 ', '你好 @小林|', '你好 |', ['小林']],
    ['inside a mention in the middle', '@小林 你好', '@小| 你好', '|你好', ['小林']],
    ['the end of a topic', '练琴#艺考#', '练琴#艺考|', '练琴|', ['艺考']],
    ['text in front of a closing topic', '练琴#艺考#', '练|#艺考#', '练|#艺考#', []],
    ['text right behind a token', '#艺考# 好', '#艺考# |', '#艺考# |', []],
    ['a range across two tokens', 'a@小林 b#艺考# c', 'a@小|考# c', 'a|c', ['小林', '艺考']],
    ['a name that is still being typed', '@小林', '@小|', '@小|', []],
    ['a picked name with a blank', '@Li (Na) ', '@Li (Na)|', '|', ['Li (Na)']],
    ['a selection replaced by shorter text', '@小林 你好啊', '@小林 嗨|', '@小林 嗨|', []],
  ])('%s', (_name, previous, edit, result, names) => {
    const { deleted, ...rest } = deleteWholeTokens(previous, editOf(edit), ['Li (Na)'])
    expect(rest).toEqual(editOf(result))
    expect(deleted.map((token) => token.name)).toEqual(names)
  })
})

it.each([
  ['好@|', '好@小林 |'],
  ['好|', '好@小林 |'],
  ['@|好', '@小林 |好'],
])('a mention picked at %s', (before, after) => expect(withMention(editOf(before), '小林')).toEqual(editOf(after)))

// The emoji takes two UTF-16 units, so the cut at 500 leaves its first half, which is then
// dropped.
it('the limit does not cut an emoji in half', () => expect(cutToLimit(`${'a'.repeat(499)}🎵`)).toHaveLength(499))

describe('published text', () => {
  const aiyList = [{ mentionedUserCode: '7', mentionedNickname: 'Li Na' }]

  // One id for two topics leaves the second as plain text, joined with the comma before it. A name
  // missing from `aiyList` is still marked, but has no id.
  it('pairs topics with ids by position, and mentions with codes by name', () => {
    expect(postRuns({ content: '#甲#和@Li Na @小林，#乙#', aiyList, hashtagStr: '3' })).toEqual([
      { text: '#甲#', mark: 'topic', id: '3' },
      { text: '和' },
      { text: '@Li Na', mark: 'mention', id: '7' },
      { text: ' ' },
      { text: '@小林', mark: 'mention' },
      { text: '，#乙#' },
    ])
  })

  // Comments are not searched for topics, so '#甲#' stays plain there.
  it('ends a name at a blank in comments and at a sign in posts', () => {
    const texts = (runs: { text: string }[]) => runs.map((run) => run.text)
    expect(texts(commentRuns({ content: '@小林，好 #甲#' }))).toEqual(['@小林，好', ' #甲#'])
    expect(texts(postRuns({ content: 'hi @小林，ok' }))).toEqual(['hi ', '@小林', '，ok'])
  })
})
