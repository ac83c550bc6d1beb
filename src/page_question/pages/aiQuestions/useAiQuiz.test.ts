/*
 * Tests the quiz's loading, grading, restart and retry with a mocked request that each test
 * settles by hand. Requests are recorded in call order, so their positions show which question was
 * asked for when.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getGeneratedQuestion } from '@/interface/questions/aiQuiz'
import { useAiQuiz } from './useAiQuiz'

vi.mock('@/interface/questions/aiQuiz')

interface PendingRequest {
  succeed: (question: string) => Promise<void>
  fail: () => Promise<void>
}

let requests: PendingRequest[] = []
/**
 * A timer runs after the pending promise callbacks, so the quiz has handled the response by the
 * time this resolves.
 */
const flushPromises = () => new Promise<void>((resolve) => setTimeout(resolve))

beforeEach(() => {
  requests = []
  vi.mocked(getGeneratedQuestion).mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        requests.push({
          // Answer 1 means the first option, so "A" is right for each question.
          succeed: (question) => (resolve({ question, options: ['宫', '商'], answer: 1 }), flushPromises()),
          fail: () => (reject(new Error()), flushPromises()),
        })
      }),
  )
})

function begin() {
  const quiz = useAiQuiz({ mainCategory: '乐理', subCategory: '音程' })
  quiz.start()
  return { ...quiz, shown: () => quiz.current.value?.question?.question }
}

it('prefetches two questions and grades each answer against its own question', async () => {
  const { answer, goTo, score, answered, shown } = begin()
  expect(requests).toHaveLength(3)
  for (const [index, one] of requests.entries()) await one.succeed(`题${index}`)
  answer('A')
  // The first answer stands, so this one is ignored.
  answer('B')
  goTo(2)
  // Moving to question 2 requests only 3 and 4, as the first three are there: 3 + 2 = 5.
  expect([shown(), requests.length]).toEqual(['题2', 5])
  answer('B')
  expect(score.value).toEqual({ total: 2, right: 1, wrong: 1, accuracy: 50 })
  expect(answered.value.map((one) => [one.question, one.answer])).toEqual([
    ['题0', 'A'],
    ['题2', 'B'],
  ])
})

it('ignores a response from before the restart', async () => {
  const { start, shown } = begin()
  const [old] = requests
  start()
  // Requests 0 to 2 belong to the first start, so 3 is the new first question.
  await requests[3]!.succeed('新题')
  await old!.succeed('旧题')
  expect(shown()).toBe('新题')
})

it('retries a failed question when it becomes current', async () => {
  const { goTo, retry, current, shown } = begin()
  await requests[0]!.fail()
  expect(current.value?.state).toBe('failed')
  retry()
  // The other two questions are still loading, so the retry sends just this one request.
  await requests[3]!.succeed('题0')
  expect(shown()).toBe('题0')
  await requests[1]!.fail()
  goTo(1)
  expect(current.value?.state).toBe('loading')
})
