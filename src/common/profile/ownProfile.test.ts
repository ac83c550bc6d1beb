/*
 * Checks that a slow server delays the profile only when the stored one is incomplete.
 */
import { expect, test, vi } from 'vitest'
import { getUserSocialInfo } from '@/interface/account/identity'
import { setStorage } from '@/shell/storage'
import { wait } from '@/utils/wait'
import type { OwnProfile } from '@contract/profile'
import { loadLatestProfile } from './ownProfile'

vi.mock('@/interface/account/identity')

// The second row has no birthday, so the stored profile doesn't suffice and the answer must be
// awaited.
test.each([
  ['what is stored', { userCode: '1', birthday: '2008/05/12', introduce: '旧' }, '旧'],
  ['the answer after all, for whoever has just signed in', { userCode: '1' }, '新'],
])('on a slow line the profile is %s', async (_, stored, introduce) => {
  vi.useFakeTimers()
  setStorage('userInfo', stored)
  vi.mocked(getUserSocialInfo).mockImplementation(async () => {
    await wait(10_000)
    return { code: 200, data: { userCode: '1', birthday: '2008/05/12', introduce: '新' } as OwnProfile }
  })
  const profile = loadLatestProfile()
  // The fake clock has to move before the profile is awaited. Five seconds of waiting and ten for
  // a fetch fit into the twenty.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await profile).toMatchObject({ introduce })
})
