/*
 * Checks that kept answers survive a failed upload, are sent once when two senders meet, and are
 * given up only when old and refused. Local storage holds the answers, and a mock stands in for
 * the server.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { uploadAnswers } from '@/interface/questions/practice'
import { setStorage } from '@/shell/storage'
import { isWaiting, keepAnswers, sendAnswers, sendWaitingAnswers } from './answerOutbox'

vi.mock('@/interface/questions/practice', () => ({ uploadAnswers: vi.fn() }))

const send = vi.mocked(uploadAnswers)
const url = '/questionInfoController/uploadQuestionRecord'
const accepted = { code: 200, data: undefined }
/**
 * Signs the user in as well, so the last call decides whose answers count as own.
 */
const keepFor = (userCode: string) => {
  setStorage('userInfo', { userCode })
  return keepAnswers(url, { recordModel: [] }, userCode)
}

beforeEach(() => {
  localStorage.clear()
  send.mockReset()
})

it('keeps answers until the server has taken them, and sends them once', async () => {
  const id = keepFor('100101')
  send.mockRejectedValueOnce(new Error())
  await expect(sendAnswers(id)).rejects.toThrow()
  expect(isWaiting(id)).toBe(true)

  send.mockResolvedValue(accepted)
  // The second sender finds the upload running and shares it; with the failed attempt that makes
  // two calls.
  await Promise.all([sendAnswers(id), sendWaitingAnswers()])
  expect([isWaiting(id), send.mock.calls.length]).toEqual([false, 2])
  // The repetition carries the same uploadKey.
  expect(send.mock.calls[1]).toEqual(send.mock.calls[0])
  expect(await sendAnswers(id)).toBeUndefined()
})

it('leaves the answers of somebody else alone and gives up what has been refused for a week', async () => {
  // Ids are the time of keeping, so the clock must move on between two of them.
  vi.useFakeTimers({ now: 1 })
  const other = keepFor('101001')
  vi.setSystemTime(2)
  const old = keepFor('100101')
  vi.useRealTimers()
  const fresh = keepFor('100101')
  send.mockRejectedValue(Object.assign(new Error(), { code: 201 }))
  await sendWaitingAnswers()
  // Of the two refused uploads only the one from time 2 is over a week old; the other user's is
  // never sent.
  expect([other, old, fresh].map(isWaiting)).toEqual([true, false, true])
  expect(send).toHaveBeenCalledTimes(2)
})
