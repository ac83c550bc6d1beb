/*
 * Feeds `request` a mocked reply to check that nulls leave an array of objects but stay in one
 * holding strings.
 */
import { expect, test, vi } from 'vitest'
import { request } from './network'

test('a null leaves a list of records, but keeps its place among texts', async () => {
  const sent = { list: [null, { id: 1, videoUrl: [null, 'second.mp4'] }] }
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(Response.json(sent))
  expect((await request({ url: '/list' })).data).toEqual({ list: [{ id: 1, videoUrl: [null, 'second.mp4'] }] })
})
