/*
 * Runs the follow store against a mocked request and checks what a tap shows before the answer,
 * and what is left after success, refusal or network failure. Each test starts with a fresh Pinia
 * and "me" signed in.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { updateFollowStatus } from '@/interface/follows'
import { feedback } from '@/shell/feedback'
import { NetworkFailure } from '@/shell/network'
import { setStorage } from '@/shell/storage'
import { useFollowStore } from './follows'

// Vitest lifts this call above the imports, so the store gets the same mock as the test.
vi.mock('@/interface/follows')
const send = vi.mocked(updateFollowStatus)

beforeEach(() => {
  send.mockReset()
  setStorage('loginIput', 'me')
  setActivePinia(createPinia())
})

it.each([
  { reply: async () => ({ code: 200, data: undefined }), relation: 'following', toast: '关注成功' },
  { reply: async () => ({ code: 500, data: undefined }), relation: 'follower', toast: '操作失败' },
  {
    reply: () => Promise.reject(new NetworkFailure('request:fail')),
    relation: 'follower',
    toast: '网络错误，请稍后重试',
  },
])('a follow shows at once, is sent once, and ends as $relation with $toast', async ({ reply, relation, toast }) => {
  // Each toggle runs as far as its request before it yields, so the second tap already finds "7"
  // busy and returns false. The same mark makes learn ignore "none".
  const store = useFollowStore()
  send.mockImplementation(reply)
  const taps = [store.toggle('7', 'follower'), store.toggle('7', 'follower')]
  store.learn('7', 'none')
  expect(store.relationTo('7', 'follower')).toBe('following')
  await Promise.all(taps)
  expect([store.relationTo('7', 'follower'), feedback.toast?.text]).toEqual([relation, toast])
  expect(send.mock.calls).toEqual([['7', true]])
})

// No relation was known before the tap, so the failure deletes the entry instead of restoring one,
// and the recorded "following" counts.
it('a record that is loaded after a lost answer tells whether the follow has arrived', async () => {
  const store = useFollowStore()
  send.mockRejectedValue(new NetworkFailure('request:fail'))
  await store.toggle('7', 'none')
  expect(store.relationTo('7', 'following')).toBe('following')
})

it('nobody follows themselves', async () => {
  expect(await useFollowStore().toggle('me', 'none')).toBe(false)
  expect(send).not.toHaveBeenCalled()
})
