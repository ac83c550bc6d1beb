import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { question } from '@/common/questions/question.fixture'
import { idSource, pageSource } from '@/common/questions/questionSource'
import type { QuestionRecord } from '@/interface/questions/practice'
import { feedback } from '@/shell/feedback'
import { useQuestionNavigation } from './useQuestionNavigation'

/** Questions with ids 1 to 30, whose requests the test settles manually. */
function slowQuestions(limit?: () => number) {
  const requests = new Map<number, { succeed: () => void; fail: () => void }>()
  const fetch = (id: unknown) =>
    new Promise<QuestionRecord[]>((resolve, reject) => {
      requests.set(Number(id), {
        succeed: () => resolve([question('A', { id: Number(id) })]),
        fail: () => reject(new Error()),
      })
    })
  const ids = Array.from({ length: 30 }, (_, index) => index + 1)
  const questions = effectScope().run(() => useQuestionNavigation({ open: async () => idSource(ids, fetch), limit }))!
  const settle = async (id: number, how: 'succeed' | 'fail' = 'succeed') => {
    await vi.waitFor(() => expect(requests.has(id)).toBe(true))
    requests.get(id)![how]()
    requests.delete(id)
    await new Promise((resolve) => setTimeout(resolve))
  }
  const current = () => [questions.shown.value?.index, questions.shown.value?.question.id]
  return { ...questions, settle, current, requests }
}

it('shows the latest requested question, changing index and question together', async () => {
  const { start, step, settle, current, state } = slowQuestions()
  void start()
  await settle(1)
  void step(1)
  expect([current(), state.value]).toEqual([[0, 1], 'waiting'])
  void step(1)
  await settle(3)
  expect([current(), state.value]).toEqual([[2, 3], 'ready'])
  await settle(2)
  expect(current()).toEqual([2, 3])
})

it('prefetches the next question', async () => {
  const { start, step, settle, current } = slowQuestions()
  void start()
  await settle(1)
  await settle(2)
  await step(1)
  expect(current()).toEqual([1, 2])
})

it('retries a question that failed to load', async () => {
  const { start, step, retry, settle, current, state } = slowQuestions()
  void start()
  await settle(1)
  void step(1)
  await settle(2, 'fail')
  expect([current(), state.value]).toEqual([[0, 1], 'failed'])
  void retry()
  await settle(2)
  expect([current(), state.value]).toEqual([[1, 2], 'ready'])
})

it('stops at the limit, shows a dialog and requests nothing beyond it', async () => {
  const { start, goTo, settle, current, requests } = slowQuestions(() => 20)
  void start()
  await settle(1)
  void goTo(19)
  await settle(20)
  void goTo(20)
  expect(feedback.modals[0]?.title).toBe('错题本容量限制')
  expect([current(), requests.has(21)]).toEqual([[19, 20], false])
})

it('fetches each page once and retries a failed one', async () => {
  const fetch = vi.fn(async (page: number) => {
    if (page === 2 && fetch.mock.calls.length === 2) throw new Error()
    return { list: Array.from({ length: 10 }, (_, index) => question('A', { id: page * 100 + index })), totalRows: 23 }
  })
  const source = (await pageSource(10, fetch))!
  expect(source.total).toBe(23)
  await expect(source.load(10)).rejects.toThrow()
  expect((await source.load(10))?.id).toBe(200)
  expect((await source.load(9))?.id).toBe(109)
  expect(fetch.mock.calls.map(([page]) => page)).toEqual([1, 2, 2])
})
