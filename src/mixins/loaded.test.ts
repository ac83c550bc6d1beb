/*
 * Checks which answer useLoaded keeps when requests overlap or fail, using loaders whose results
 * the tests settle by hand or override once.
 */
import { expect, test, vi } from 'vitest'
import { useLoaded } from './loaded'

test('a slow earlier request does not overwrite the latest', async () => {
  // Keeps each request's resolver by tab, so that 'b' can be answered before 'a'.
  const answers: Record<string, (text: string) => void> = {}
  const { data, reload } = useLoaded((tab: string) => new Promise<string>((resolve) => (answers[tab] = resolve)))
  const requests = [reload('a'), reload('b')]
  answers.b!('B')
  answers.a!('A')
  await Promise.all(requests)
  expect(data.value).toBe('B')
})

test('a failure keeps the data only for the same arguments, and the retry repeats them', async () => {
  const load = vi.fn(async (tab: string): Promise<string | null> => tab.toUpperCase())
  const { data, state, reload, retry } = useLoaded(load)
  await reload('a')

  load.mockRejectedValueOnce(new Error())
  await reload('a')
  expect([state.value, data.value]).toEqual(['failed', 'A'])

  // Null is a failure too, and since 'A' was loaded for other arguments it is dropped.
  load.mockResolvedValueOnce(null)
  await reload('b')
  expect([state.value, data.value]).toEqual(['failed', undefined])

  // The overrides are used up, so 'B' proves that the retry passed 'b' again.
  await retry()
  expect([state.value, data.value]).toEqual(['ready', 'B'])
})
