/*
 * Checks that the text and the list of chosen topics stay in step when a topic is toggled, and
 * that neither changes when the text is full.
 */
import { expect, test } from 'vitest'
import { feedback } from '@/shell/feedback'
import { usePostText } from './postText'

const topic = { id: 7, hashtagString: '练琴' }

test('a handed-over topic is the same as the listed one, and deselecting removes only its first token', () => {
  const { inputText, selectedHashtags, toggleTopic } = usePostText({ ...topic, id: '7' })
  inputText.value += '今天 #练琴# '
  toggleTopic(topic)
  expect([inputText.value, selectedHashtags.value]).toEqual(['今天 #练琴# ', []])
  toggleTopic(topic)
  expect([inputText.value, selectedHashtags.value]).toEqual(['今天 #练琴# ', [topic]])
})

test('a topic that would make the text too long is not chosen', () => {
  const { inputText, selectedHashtags, toggleTopic } = usePostText()
  // The token takes five characters with its trailing space, so 496 + 5 = 501 is too long.
  inputText.value = '练'.repeat(496)
  toggleTopic(topic)
  expect([inputText.value.length, selectedHashtags.value, feedback.toast?.text]).toEqual([496, [], '当前字数已满'])
})
