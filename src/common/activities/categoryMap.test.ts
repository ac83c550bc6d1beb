/*
 * Runs getCategoryOptions against a mocked API and a clock set by hand. The module's cache lives
 * on between the steps, so their order matters.
 */
import { expect, it, vi } from 'vitest'
import { getCategoryOptions } from './categoryMap'

const getActivityCategories = vi.hoisted(() => vi.fn())
vi.mock('@/interface/activities/activityApi', () => ({ getActivityCategories }))

it('keeps a good reply for five minutes, and beyond that while requests fail', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const clock = vi.spyOn(Date, 'now').mockReturnValue(0)
  const labels = async () => (await getCategoryOptions()).map(({ label }) => label)

  getActivityCategories.mockRejectedValue(new Error())
  expect(await labels()).toHaveLength(11)
  getActivityCategories.mockResolvedValueOnce({ data: [{ id: 12, name: '合唱' }] })
  expect(await labels()).toEqual(['全部', '合唱'])

  // At 299 s the good reply still serves. At exactly 300 s a third request goes out and fails, and
  // the old list stays.
  clock.mockReturnValue(299_000)
  await labels()
  expect(getActivityCategories).toHaveBeenCalledTimes(2)
  clock.mockReturnValue(300_000)
  expect(await labels()).toEqual(['全部', '合唱'])
  expect(getActivityCategories).toHaveBeenCalledTimes(3)
})
