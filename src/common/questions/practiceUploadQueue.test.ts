/*
 * Tests the upload queue with its network call replaced by a mock, so that each reply or failure
 * is chosen by the test. The queue itself runs on real storage functions, which makes the stored
 * entries part of what is checked.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { uploadAnswers } from '@/interface/questions/practice'
import { setStorage } from '@/shell/storage'
import { isQueued, queueUpload, sendUpload, sendQueuedUploads } from './practiceUploadQueue'

vi.mock('@/interface/questions/practice', () => ({ uploadAnswers: vi.fn() }))

const send = vi.mocked(uploadAnswers)
const url = '/questionInfoController/uploadQuestionRecord'
const accepted = { code: 200, data: undefined }
/**
 * Writes the user to storage as well, so the last call decides who is signed in when the queue is
 * sent.
 */
const queueFor = (userCode: string) => {
  setStorage('userInfo', { userCode })
  return queueUpload(url, { recordModel: [] }, userCode)
}

beforeEach(() => {
  localStorage.clear()
  send.mockReset()
})

it('keeps answers queued until the server accepts them, and sends them once', async () => {
  const id = queueFor('100101')
  send.mockRejectedValueOnce(new Error())
  await expect(sendUpload(id)).rejects.toThrow()
  expect(isQueued(id)).toBe(true)

  send.mockResolvedValue(accepted)
  // Both calls want the same upload while it is in flight and share one request, giving two sends
  // with the earlier failure. `sendUpload` goes first, so the retry has the same arguments,
  // `isQuiet` included.
  await Promise.all([sendUpload(id), sendQueuedUploads()])
  expect([isQueued(id), send.mock.calls.length]).toEqual([false, 2])
  expect(send.mock.calls[1]).toEqual(send.mock.calls[0])
  expect(await sendUpload(id)).toBeUndefined()
})

it('skips uploads of other users and drops rejected ones older than a week', async () => {
  // Ids are taken from the clock, so each upload needs its own time; 1 and 2 are also far more
  // than a week ago.
  vi.useFakeTimers({ now: 1 })
  const other = queueFor('101001')
  vi.setSystemTime(2)
  const old = queueFor('100101')
  vi.useRealTimers()
  const fresh = queueFor('100101')
  send.mockRejectedValue(Object.assign(new Error(), { code: 201 }))
  await sendQueuedUploads()
  expect([other, old, fresh].map(isQueued)).toEqual([true, false, true])
  expect(send).toHaveBeenCalledTimes(2)
})
