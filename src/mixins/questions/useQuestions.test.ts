/*
 * Tests useQuestions with requests that the test answers in an order of its choosing, and a paged
 * source with a page that fails once. The helper slowQuestions keeps the open requests by id, and
 * place reads index and id together so that a mismatch between them would show.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { question } from '@/common/questions/question.fixture'
import { idSource, pageSource } from '@/common/questions/source'
import type { QuestionRecord } from '@/interface/questions/practice'
import { feedback } from '@/shell/feedback'
import { useQuestions } from './useQuestions'

/** Questions by their ids 1 to 30, each of which arrives when the test says so. */
function slowQuestions(limit?: () => number) {
  const asked = new Map<number, { arrive: () => void; fail: () => void }>()
  const fetch = (id: unknown) =>
    new Promise<QuestionRecord[]>((resolve, reject) => {
      asked.set(Number(id), {
        arrive: () => resolve([question('A', { id: Number(id) })]),
        fail: () => reject(new Error()),
      })
    })
  const ids = Array.from({ length: 30 }, (_, index) => index + 1)
  const questions = effectScope().run(() => useQuestions({ open: async () => idSource(ids, fetch), limit }))!
  // Deleting the entry makes a second settle of the same id wait for a new request, which the
  // retry test depends on. The timeout gives the promise chain time to reach the state.
  const settle = async (id: number, how: 'arrive' | 'fail' = 'arrive') => {
    await vi.waitFor(() => expect(asked.has(id)).toBe(true))
    asked.get(id)![how]()
    asked.delete(id)
    await new Promise((resolve) => setTimeout(resolve))
  }
  const place = () => [questions.shown.value?.index, questions.shown.value?.question.id]
  return { ...questions, settle, place, asked }
}

it('shows the question asked for last, and number and question change together', async () => {
  const { start, step, settle, place, state } = slowQuestions()
  void start()
  await settle(1)
  void step(1)
  expect([place(), state.value]).toEqual([[0, 1], 'waiting'])
  void step(1)
  await settle(3)
  expect([place(), state.value]).toEqual([[2, 3], 'ready'])
  // The answer to the overtaken step arrives last and has to be ignored.
  await settle(2)
  expect(place()).toEqual([2, 3])
})

it('has the next question before it is asked for', async () => {
  const { start, step, settle, place } = slowQuestions()
  void start()
  await settle(1)
  // Nobody has stepped yet, so this request can come only from loading ahead.
  await settle(2)
  await step(1)
  expect(place()).toEqual([1, 2])
})

it('offers a question again that could not be had', async () => {
  const { start, step, retry, settle, place, state } = slowQuestions()
  void start()
  await settle(1)
  void step(1)
  await settle(2, 'fail')
  expect([place(), state.value]).toEqual([[0, 1], 'failed'])
  // Retry repeats the wanted index 1, not the shown index 0, and has to send a new request for id
  // 2.
  void retry()
  await settle(2)
  expect([place(), state.value]).toEqual([[1, 2], 'ready'])
})

it('stops at the limit, says why and asks for nothing beyond it', async () => {
  const { start, goTo, settle, place, asked } = slowQuestions(() => 20)
  void start()
  await settle(1)
  void goTo(19)
  await settle(20)
  void goTo(20)
  expect(feedback.modals[0]?.title).toBe('错题本容量限制')
  // Index 19 is the last one within a limit of 20. Neither loading ahead nor the refused goTo may
  // request id 21.
  expect([place(), asked.has(21)]).toEqual([[19, 20], false])
})

it('asks for each page of a list once, and again for one that failed', async () => {
  const fetch = vi.fn(async (page: number) => {
    if (page === 2 && fetch.mock.calls.length === 2) throw new Error()
    return { list: Array.from({ length: 10 }, (_, place) => question('A', { id: page * 100 + place })), totalRows: 23 }
  })
  const source = (await pageSource(10, fetch))!
  expect(source.total).toBe(23)
  await expect(source.load(10)).rejects.toThrow()
  // With ten entries a page, index 10 is the first of page 2, hence id 200, and index 9 is the
  // last of page 1, hence id 109.
  expect((await source.load(10))?.id).toBe(200)
  expect((await source.load(9))?.id).toBe(109)
  expect(fetch.mock.calls.map(([page]) => page)).toEqual([1, 2, 2])
})
