/*
 * Checks question navigation against sources whose requests are settled by hand, and against paged
 * lists that change or fail between requests. The helper slowQuestions hands the test control over
 * the order in which answers arrive, so races between steps, prefetches and retries can be
 * replayed exactly. Indexes start at 0 and ids at 1, so index 2 goes with id 3.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { pageSource } from '@/common/questions/pageSource'
import { question } from '@/common/questions/question.fixture'
import { generalBank, idLoader } from '@/common/questions/questionBanks'
import { idSource } from '@/common/questions/questionSource'
import { feedback } from '@/shell/feedback'
import * as network from '@/shell/network'
import type { QuestionRecord } from '@contract/questions/records'
import { eventually } from '../../../tests/eventually'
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
  // Waits until the question has been requested, then settles that request and forgets it, so a
  // later call for the same id waits for a new one. The closing timeout lets the pending promise
  // callbacks run before the test looks at the state.
  const settle = async (id: number, how: 'succeed' | 'fail' = 'succeed') => {
    await eventually(() => expect(requests.has(id)).toBe(true))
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
  // The second step counts from the requested index 1, not from the shown index 0, so it asks for
  // id 3. The answer for id 2 then arrives late and must change nothing.
  void step(1)
  await settle(3)
  expect([current(), state.value]).toEqual([[2, 3], 'ready'])
  await settle(2)
  expect(current()).toEqual([2, 3])
})

it('prefetches the next question', async () => {
  const { start, step, settle, current } = slowQuestions()
  void start()
  // This settles the prefetch. The step after it finishes without another settle, which shows that
  // the loaded question is reused.
  await settle(1)
  await settle(2)
  await step(1)
  expect(current()).toEqual([1, 2])
})

it('a question is fetched with two headers, and a failed prefetch shows no toast', async ({ onTestFinished }) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const send = vi
    .spyOn(network, 'request')
    .mockResolvedValueOnce({ statusCode: 200, data: { code: 200, data: { list: [question('A')] } } })
    .mockRejectedValue(new Error())
  const { start, state } = useQuestionNavigation({ open: () => idLoader(generalBank, '', {})({ ids: [1, 2] }) })
  await start()
  // The advance leaves time for a repeated request or a toast. The expected two calls are the
  // first question and its one failed prefetch.
  await vi.advanceTimersByTimeAsync(1500)
  expect([send.mock.calls.length, state.value, feedback.toast]).toEqual([2, 'ready', undefined])
  expect(Object.keys(send.mock.calls[0]![0].header!)).toEqual(['Authorization', 'Content-Type'])
})

it('retries a question that failed to load', async () => {
  const { start, step, retry, settle, current, state } = slowQuestions()
  void start()
  await settle(1)
  void step(1)
  await settle(2, 'fail')
  expect([current(), state.value]).toEqual([[0, 1], 'failed'])
  // A failed load must not stay memoized: the settle after this waits for a fresh request for id 2
  // and would time out without one.
  void retry()
  await settle(2)
  expect([current(), state.value]).toEqual([[1, 2], 'ready'])
})

it('returns to the former question from one that failed to load', async () => {
  const { start, goTo, step, settle, current, state, hasPrevious } = slowQuestions()
  void start()
  await settle(1)
  void goTo(7)
  await settle(8, 'fail')
  expect(hasPrevious.value).toBe(true)
  // The failed target was index 7, but the step goes back to the shown index 0 instead of 6. That
  // question is already loaded, so nothing has to be settled.
  await step(-1)
  expect([current(), state.value, hasPrevious.value]).toEqual([[0, 1], 'ready', false])
})

const oneTo = (length: number) => Array.from({ length }, (_, index) => index + 1)
const without =
  (...removed: number[]) =>
  (ids: number[]) =>
    ids.filter((id) => !removed.includes(id))

// The list changes after the first page of five has loaded, which shifts the later pages. When 2
// moves to the end, 6 slides into the first page and the second page starts at 7. So 6 is picked
// up late, just before 12, and 2 is not shown twice.
it.each([
  ['a question already seen is removed', without(2), oneTo(12)],
  ['questions not yet fetched are removed', without(7, 12), without(7, 12)(oneTo(12))],
  ['the list is emptied', () => [], oneTo(5)],
  ['a question moves to the end', (ids: number[]) => [...without(2)(ids), 2], [1, 2, 3, 4, 5, 7, 8, 9, 10, 11, 6, 12]],
])('shows every question once when %s', async (_, change, expected) => {
  let ids = oneTo(12)
  const fetch = async (page: number) => ({
    list: ids.slice((page - 1) * 5, page * 5).map((id) => question('A', { id })),
    totalRows: ids.length,
  })
  const { start, step, shown, state, isLast } = useQuestionNavigation({ open: () => pageSource(5, fetch) })
  await start()
  ids = change(ids)
  const seen = [shown.value!.question.id]
  while (!isLast.value && state.value === 'ready') {
    await step(1)
    // Stored by index, because a step past the end of a shortened list shows its last question
    // again. With the list emptied, the step from index 4 lands on 4 once more and overwrites the
    // same entry.
    seen[shown.value!.index] = shown.value!.question.id
  }
  expect([seen, state.value]).toEqual([expected, 'ready'])
})

it('stops at the limit, shows a dialog and requests nothing beyond it', async () => {
  const { start, goTo, settle, current, requests } = slowQuestions(() => 20)
  void start()
  await settle(1)
  void goTo(19)
  await settle(20)
  void goTo(20)
  expect(feedback.modals[0]?.title).toBe('错题本容量限制')
  // Reaching index 19 must not prefetch index 20 either, so id 21 was never requested.
  expect([current(), requests.has(21)]).toEqual([[19, 20], false])
})

it('fetches each page once and retries a failed one', async () => {
  const fetch = vi.fn(async (page: number) => {
    // The mock has recorded the current call by now, so just the second call fails, which is the
    // first attempt at page 2.
    if (page === 2 && fetch.mock.calls.length === 2) throw new Error()
    return { list: Array.from({ length: 10 }, (_, index) => question('A', { id: page * 100 + index })), totalRows: 23 }
  })
  const source = (await pageSource(10, fetch))!
  expect(source.total).toBe(23)
  await expect(source.load(10)).rejects.toThrow()
  expect((await source.load(10))?.id).toBe(200)
  // Index 9 is the last entry of page 1, which was fetched on opening to learn the total, so no
  // further call is made.
  expect((await source.load(9))?.id).toBe(109)
  expect(fetch.mock.calls.map(([page]) => page)).toEqual([1, 2, 2])
})
