/*
 * Runs the update check twice against a mocked release file and real page stack state, expecting a
 * single update page.
 */
import { expect, test, vi } from 'vitest'
import * as network from '@/shell/network'
import { livePages, startPages } from '@/shell/pageStack'
import { offerUpdate } from './update'

test('a newer release is offered once, however often the check runs', async () => {
  vi.useFakeTimers()
  const data = { data: { edition_issue: 1 }, android: { edition_number: 101 }, ios: { edition_number: 101 } }
  vi.spyOn(network, 'request').mockResolvedValue({ statusCode: 200, data })
  startPages(
    () => 'pages/login/login',
    () => true,
  )
  for (let check = 0; check < 2; check += 1) {
    await offerUpdate()
    // Runs out the 3-second delay, so the second check meets a page that is already open.
    await vi.runAllTimersAsync()
  }
  expect(livePages.value.map(({ route }) => route)).toEqual(['pages/login/login', 'pages/update/update'])
})
