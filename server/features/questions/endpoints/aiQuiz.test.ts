/*
 * Asks the quiz endpoint over HTTP-style calls as one fixed user and checks what a player would
 * notice: ten rounds without a repeat, four different options with the right one among them, and
 * questions that stay within the chosen period.
 */
import { expect, it } from 'vitest'
import { testServer } from '../../../kernel/testServer'
import { history } from '../../music/content/history'

interface Asked {
  question: string
  options: Record<string, string | undefined>
  correct_answer: string
}

const server = await testServer()

async function quiz(mainCategory: string, subCategory: string) {
  const query = new URLSearchParams({ mainCategory, subCategory })
  const questions: Asked[] = []
  // The calls run one after another, since each question depends on those already remembered for
  // the user.
  for (let count = 0; count < 10; count++) questions.push((await server.get(`/Getquestion?${query}`, '100101')).data)
  return questions
}

it.each([
  ['西方音乐史', '巴洛克'],
  ['中国音乐史', '当代'],
  ['音乐理论', '音程'],
  ['音乐理论', '和弦'],
  ['音乐理论', '乐理综合'],
])('asks ten different questions about %s %s, each with one right option of four', async (main, sub) => {
  const questions = await quiz(main, sub)
  expect(new Set(questions.map(({ question }) => question)).size).toBe(10)
  for (const { options, correct_answer: answer } of questions) {
    const texts = Object.values(options)
    expect(new Set(texts).size).toBe(4)
    expect(texts).toContain(answer)
  }
})

it('keeps to the period that was asked for', async () => {
  const titles = history
    .filter(({ period }) => period === '巴洛克')
    .flatMap(({ title, description }) => [title, description])
  for (const { question, correct_answer: answer } of await quiz('西方音乐史', '巴洛克')) {
    // The period shows either in the question, which quotes a title or description, or in the
    // answer itself.
    expect(titles.some((text) => question.includes(text) || answer === text)).toBe(true)
  }
})
