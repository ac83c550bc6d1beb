/*
 * Checks which urls open a practice or a review, and how a review colours its answer sheet. The
 * requests are replaced by spies, so each test decides what the server replies.
 */
import { expect, it, vi } from 'vitest'
import * as practiceApi from '@/interface/questions/practice'
import { getPracticeConfig } from './practiceConfig'
import { listPaths, practiceRoutes } from './practiceRoutes'
import { question } from './question.fixture'
import { getReviewConfig } from './reviewConfig'

// The first two are names that plain objects inherit, so finding a value under a name does not
// prove that it is a known list.
it.each(['constructor', '__proto__', '/user/logout'])('the url "%s" opens neither a practice nor a review', (url) => {
  expect(getPracticeConfig(practiceRoutes.host, { url })).toBeUndefined()
  expect(getPracticeConfig(practiceRoutes.byId, { url })).toBeUndefined()
  expect(getReviewConfig(practiceRoutes.host, { url })).toBeUndefined()
})

it('an answer sheet is coloured by question, also after the list has changed on the server', async () => {
  const list = [1, 2, 3].map((id) => question('A', { id }))
  // The total is 4 but the page holds 3, which leaves the fourth place without a fetched question.
  vi.spyOn(practiceApi, 'getQuestionPage').mockResolvedValue({ list, totalRows: 4 })
  const { open, sheet } = getReviewConfig(practiceRoutes.mistakes, { url: listPaths.answered })!
  const source = (await open())!
  vi.spyOn(practiceApi, 'getAnswerSheet').mockResolvedValue([
    { id: 3, isCorrect: 1 },
    { id: 4, isCorrect: 0 },
    { id: 1, isCorrect: 0 },
  ])
  // The sheet arrives in the order 3, 4, 1, yet the colours follow the source: id 1 is false in
  // first place and id 3 true in third.
  expect(await sheet!(source)).toEqual([false, true, true, false])
})

// Here the marks come from isCorrect on the questions themselves.
it("the answer sheet of today's mistakes is coloured from the fetched questions, without a request", async () => {
  const list = [question('A', { id: 1, isCorrect: 1 }), question('A', { id: 2, isCorrect: 0 })]
  vi.spyOn(practiceApi, 'getQuestionPage').mockResolvedValue({ list, totalRows: 2 })
  const getSheet = vi.spyOn(practiceApi, 'getAnswerSheet')
  const { open, sheet } = getReviewConfig(practiceRoutes.mistakes, { url: listPaths.answered, todayError: '1' })!
  expect(await sheet!((await open())!)).toEqual([true, false])
  expect(getSheet).not.toHaveBeenCalled()
})
