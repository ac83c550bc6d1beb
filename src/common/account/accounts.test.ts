/*
 * Checks that the limit on mistakes follows the membership, both from a fetched profile and from a
 * purchase on this device.
 */
import { expect, test, vi } from 'vitest'
import { mistakesLimit } from '@/common/questions/practiceConfig'
import { getUserSocialInfo } from '@/interface/account/identity'
import { becomeMember } from '@/utils/session'
import type { OwnProfile } from '@contract/profile'
import type { SchoolInfo } from '@contract/school'
import { completeSignIn, confirmProfile } from './accounts'

vi.mock('@/interface/account/identity')

test('a membership counts at once where it was bought, and from the next start on the other devices', async () => {
  const limitAfterStart = async (isVip: string) => {
    vi.mocked(getUserSocialInfo).mockResolvedValue({ code: 200, data: { userCode: '1', isVip } as OwnProfile })
    await confirmProfile()
    return mistakesLimit()
  }
  // Signs in without membership, so the limit starts at 20. The mocked profile then moves it to
  // Infinity and back to 20.
  completeSignIn({ code: 200, data: { userCode: '1', isVip: '0', schoolList: [{} as SchoolInfo] }, token: 't' }, '登录')
  expect(mistakesLimit()).toBe(20)
  expect(await limitAfterStart('0')).toBe(20)
  expect(await limitAfterStart('1')).toBe(Infinity)
  expect(await limitAfterStart('0')).toBe(20)
  // No profile is fetched here: the purchase alone has to lift the limit.
  becomeMember()
  expect(mistakesLimit()).toBe(Infinity)
})
