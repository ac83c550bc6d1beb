/*
 * Checks that `useAction` consults `findOutcome` once an answer is lost, whether the network call
 * rejects or a gateway replies 502 with HTML.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { feedback } from '@/shell/feedback'
import { NetworkFailure, request } from '@/shell/network'
import { $post } from '@/utils/request'
import { useAction } from './action'

// The other exports stay real, because the first case rejects with the actual `NetworkFailure`
// class.
vi.mock(import('@/shell/network'), async (original) => ({ ...(await original()), request: vi.fn() }))

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => undefined))

test.each([
  ['the connection', () => Promise.reject(new NetworkFailure('request:fail timeout'))],
  ['a gateway', () => Promise.resolve({ statusCode: 502, data: '<html>' })],
])('when %s loses the answer, the records tell whether it is done', async (_what, loseAnswer) => {
  vi.mocked(request).mockImplementation(loseAnswer)
  const { run } = effectScope().run(() => useAction())!
  const redeem = (found?: { code: number; data: undefined }) =>
    run({
      send: (attempt) => $post('/api/Member/redeem', { code: 'TOLVAR' }, attempt),
      findOutcome: () => Promise.resolve(found),
      success: '兑换成功',
      failure: '兑换失败',
    })
  // Without a record the lost request counts as failed; a record with code 200 turns the same loss
  // into a success.
  expect([await redeem(), feedback.toast?.text]).toEqual([false, '兑换失败'])
  expect([await redeem({ code: 200, data: undefined }), feedback.toast?.text]).toEqual([true, '兑换成功'])
})
