import { beforeEach, expect, it, vi } from 'vitest'
import { getGeneratedQuestion } from '@/interface/questions/aiQuiz'
import { useAiQuiz } from './useAiQuiz'

vi.mock('@/interface/questions/aiQuiz')

interface Waiting {
  arrive: (question: string) => Promise<void>
  fail: () => Promise<void>
}

let asked: Waiting[] = []
const settled = () => new Promise<void>((resolve) => setTimeout(resolve))

beforeEach(() => {
  asked = []
  vi.mocked(getGeneratedQuestion).mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        asked.push({
          arrive: (question) => (resolve({ question, options: ['宫', '商'], answer: 1 }), settled()),
          fail: () => (reject(new Error()), settled()),
        })
      }),
  )
})

function begin() {
  const quiz = useAiQuiz({ mainCategory: '乐理', subCategory: '音程' })
  quiz.start()
  return { ...quiz, shown: () => quiz.current.value?.question?.question }
}

it('loads two questions ahead and marks each answer by its own question', async () => {
  const { answer, goTo, score, answered, shown } = begin()
  expect(asked).toHaveLength(3)
  for (const [place, one] of asked.entries()) await one.arrive(`题${place}`)
  answer('A')
  answer('B')
  goTo(2)
  expect([shown(), asked.length]).toEqual(['题2', 5])
  answer('B')
  expect(score.value).toEqual({ total: 2, right: 1, wrong: 1, accuracy: 50 })
  expect(answered.value.map((one) => [one.question, one.answer])).toEqual([
    ['题0', 'A'],
    ['题2', 'B'],
  ])
})

it('a question from before the restart changes nothing', async () => {
  const { start, shown } = begin()
  const [old] = asked
  start()
  await asked[3]!.arrive('新题')
  await old!.arrive('旧题')
  expect(shown()).toBe('新题')
})

it('asks again for a question that failed once it is needed', async () => {
  const { goTo, retry, current, shown } = begin()
  await asked[0]!.fail()
  expect(current.value?.state).toBe('failed')
  retry()
  await asked[3]!.arrive('题0')
  expect(shown()).toBe('题0')
  await asked[1]!.fail()
  goTo(1)
  expect(current.value?.state).toBe('loading')
})
