/*
 * Tests the frame cache and the refresh events together, with a mocked $get and fake timers. The
 * number of requests shows whether a frame came from the cache, and the recorded events show what
 * was emitted and in which order.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { onAppEvent, type AvatarRefreshEvent } from '@/shell/appEvents'
import { $get } from '@/utils/request'
import { getUserAvatarFrame } from './avatarFrameCache'
import { clearAllCache, refreshAvatar, refreshDressing, refreshMultipleAvatars } from './avatarRefreshManager'

// Only $get is replaced; the module's other exports stay real.
vi.mock(import('@/utils/request'), async (original) => ({ ...(await original()), $get: vi.fn() }))

const asked = vi.mocked($get)
let events: [name: string, event: AvatarRefreshEvent][] = []

const frameOf = (imageUrl: string) => ({ code: 200, data: undefined, imageUrl })

beforeEach(() => {
  // Also stops Date.now, by which the cache tells the age of its entries.
  vi.useFakeTimers()
  // Emits a refreshAvatar event of its own, so events is emptied after it.
  clearAllCache()
  asked.mockReset().mockResolvedValue(frameOf('https://a.example/gold.png'))
  events = []
})
// Registered once for all tests. The listeners look up events at each call and so fill the array
// that beforeEach has just made.
for (const name of ['refreshAvatar', 'updateAvatar', 'updateDressing'] as const) {
  onAppEvent(name, (event) => events.push([name, event ?? {}]))
}

test('all avatars of a user ask for the frame once an hour; a failure is asked again', async () => {
  const frames = await Promise.all([getUserAvatarFrame('7'), getUserAvatarFrame(7)])
  expect(frames).toEqual(['https://a.example/gold.png', 'https://a.example/gold.png'])
  expect(asked).toHaveBeenCalledTimes(1)
  // The age now equals the lifetime, which is enough to ask again.
  vi.advanceTimersByTime(60 * 60_000)
  vi.spyOn(console, 'error').mockReturnValue()
  asked.mockRejectedValueOnce(new Error('超时'))
  expect(await getUserAvatarFrame('7')).toBe('')
  expect(await getUserAvatarFrame('7')).not.toBe('')
  expect(asked).toHaveBeenCalledTimes(3)
})

test('a dressing change clears the cached frame before the events are emitted', async () => {
  await Promise.all([getUserAvatarFrame('7'), getUserAvatarFrame('8')])
  refreshDressing(7, { action: 'set', exchangeId: 12 })
  const told = { userCode: 7, source: 'dressing', action: 'set', exchangeId: 12 }
  expect(events).toMatchObject([
    ['updateDressing', told],
    ['refreshAvatar', told],
    ['updateAvatar', told],
  ])
  // Two requests came before the change. Only user 7 has to be asked for again, which makes three.
  await Promise.all([getUserAvatarFrame('7'), getUserAvatarFrame('8')])
  expect(asked).toHaveBeenCalledTimes(3)
})

test('without a user code all avatars are refreshed', async () => {
  await getUserAvatarFrame('7')
  refreshAvatar()
  await getUserAvatarFrame('7')
  expect(asked).toHaveBeenCalledTimes(2)
  // The source given in the options replaces the usual "manual".
  refreshMultipleAvatars(['7', '8'], { source: 'list' })
  expect(events.map(([name, { userCode, source }]) => [name, userCode, source])).toEqual([
    ['refreshAvatar', undefined, 'manual'],
    ['updateAvatar', undefined, 'manual'],
    ['refreshAvatar', '7', 'list'],
    ['updateAvatar', '7', 'list'],
    ['refreshAvatar', '8', 'list'],
    ['updateAvatar', '8', 'list'],
  ])
})
