/*
 * Follows stored Apple payments through both confirmation polls, with the server calls mocked and
 * the waits run on fake timers. What is left in storage shows whether a payment was settled or
 * kept, and the modal titles show what the user was told.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { callApplePayNotify, paySuccessCallback } from '@/interface/member'
import { feedback } from '@/shell/feedback'
import { NetworkFailure } from '@/shell/network'
import { getStorage, setStorage } from '@/shell/storage'
import { isMember, loginOutStorage } from '@/utils/session'
import { autoProcessIfNeeded } from './handleIosPay'

vi.mock('@/interface/member')
const notify = vi.mocked(callApplePayNotify)
const callback = vi.mocked(paySuccessCallback)

const signIn = (userCode: string) => setStorage('userInfo', { userCode })
const stored = () => getStorage('applepay_result')
/**
 * Takes the modals out of the list, so each call returns only those shown since the previous one.
 */
const titles = () => feedback.modals.splice(0).map(({ title }) => title)

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  notify.mockReset().mockResolvedValue(true)
  callback.mockReset().mockResolvedValue(true)
  signIn('1')
})
afterEach(() => vi.useRealTimers())

test('an interrupted payment is confirmed despite network errors, and then removed', async () => {
  setStorage('loginReturn', { userCode: '1', isVip: '0' })
  setStorage('applepay_result', { orderId: 'a', receipt: 'r' })
  // Attempt one fails on the network, attempt two is unconfirmed, and attempt three gets the
  // default true: three calls in all.
  notify.mockRejectedValueOnce(new NetworkFailure('request:fail', -1)).mockResolvedValueOnce(false)
  // Runs are queued, so the second starts after the first has removed the payment and finds
  // nothing to do.
  const runs = [autoProcessIfNeeded(), autoProcessIfNeeded()]
  await vi.advanceTimersByTimeAsync(2000)
  expect(feedback.loading).toBe('正在确认苹果支付... (2/30)')
  await vi.runAllTimersAsync()
  await Promise.all(runs)
  expect(notify.mock.calls).toEqual(Array(3).fill([{ orderId: 'a', receipt: 'r' }]))
  expect(callback.mock.calls).toEqual([['a']])
  expect(titles()).toEqual(['开通成功'])
  expect(isMember()).toBe(true)
  expect(stored()).toBeUndefined()
  expect(feedback.loading).toBeUndefined()
})

test('a payment waits through a sign-out for the user who made it', async () => {
  setStorage('applepay_result', { orderId: 'a' })
  notify.mockResolvedValue(false)
  const run = autoProcessIfNeeded()
  // By now the payment is marked with payer 1, and the first poll is waiting for its next attempt.
  await vi.advanceTimersByTimeAsync(10)
  loginOutStorage()
  signIn('2')
  await vi.runAllTimersAsync()
  await run
  expect(titles()).toEqual([])
  // Payment b has no payer and is claimed by user 2, while a keeps payer 1 and is left alone.
  setStorage('applepay_result', [stored(), { orderId: 'b' }])
  notify.mockReset().mockResolvedValue(true)
  await autoProcessIfNeeded()
  expect(notify.mock.calls).toEqual([[{ orderId: 'b' }]])
  // One remaining payment is stored as an object again, not as an array.
  expect(stored()).toEqual({ orderId: 'a', userCode: '1' })

  signIn('1')
  await autoProcessIfNeeded()
  // The payer is kept for storage only and is not sent to the server.
  expect(notify).toHaveBeenLastCalledWith({ orderId: 'a' })
  expect(stored()).toBeUndefined()
  expect(titles()).toEqual(['开通成功', '开通成功'])
})

test('without a confirmation the payment stays for the next start; without an order it is no payment', async () => {
  setStorage('applepay_result', { orderId: 'a' })
  callback.mockResolvedValue(false)
  const run = autoProcessIfNeeded()
  await vi.runAllTimersAsync()
  await run
  // The first poll passes at once; the second uses up its 30 attempts and throws, which leaves the
  // payment stored.
  expect(callback).toHaveBeenCalledTimes(30)
  expect(titles()).toEqual(['处理失败'])
  expect(stored()).toEqual({ orderId: 'a', userCode: '1' })

  // A result without an orderId is removed with no server call and no modal.
  setStorage('applepay_result', { state: 'cancelled' })
  await autoProcessIfNeeded()
  expect(stored()).toBeUndefined()
  expect(titles()).toEqual([])
})
