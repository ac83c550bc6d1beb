/*
 * Checks a telling part of the answers to sample questions, from lessons to the greeting and the
 * refusal.
 */
import { expect, it } from 'vitest'
import { answerTo } from './answer'

it.each([
  ['什么是五线谱？', '五条平行横线'],
  ['如何识别音符？', '位置决定音高'],
  ['大调和小调的区别是什么？', '全全半全全全半'],
  ['什么是和弦进行？', 'C—F—G—C'],
  ['什么是五度圈?', '顺时针'],
  ['如何识别和弦?', '减三和弦'],
  ['这个和弦怎么判断？', '减三和弦'],
  ['介绍一下《黄河大合唱》', '冼星海'],
  ['allegro是什么意思', '快速'],
  ['贝多芬是谁', '九部交响曲'],
  ['你好', '乐理助手'],
  ['今天股票怎么样', '只熟悉音乐'],
])('answers "%s"', (question, part) => {
  expect(answerTo(question)).toContain(part)
})

// The question arrives uncut here, up to 600,000 characters, so a pattern that backtracks would
// stall.
it.each(['认', '大调', '读'])('answers a very long question full of "%s", for which others wait', (word) => {
  expect(answerTo(word.repeat(300_000))).toBeTruthy()
})
