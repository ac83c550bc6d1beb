/*
 * Seeds a server while each reading of the clock moves it on by a millisecond, so equal start
 * times show that the seeds saw one stopped time.
 */
import { expect, it, vi } from 'vitest'
import { STUDENT } from '../features/account/demoAccounts'
import { testServer } from './testServer'

it('seeds everything at one time, however long it takes', async () => {
  let time = Date.now()
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => time++)
  const server = await testServer()
  clock.mockRestore()
  const { data } = await server.get('/api/HuoDong/public?Status=Ongoing', STUDENT)
  const starts = data.items.map(({ startTime }: { startTime: string }) => startTime)
  expect(starts).toEqual([starts[0], starts[0]])
})
