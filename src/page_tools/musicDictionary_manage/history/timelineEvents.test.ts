/*
 * Checks what readEvents makes of a server reply: the number of pages, the picture addresses and
 * the error texts. The read helper wraps the data in a successful envelope unless a case gives
 * another code.
 */
import { expect, it, vi } from 'vitest'
import { $baseURL } from '@/utils/request'
import type { HistoryData, MusicHistoryEvent } from '@contract/music'
import { readEvents } from './timelineEvents'

const event: MusicHistoryEvent = {
  Id: 7,
  Year: 1607,
  Title: '奥菲欧',
  Description: '歌剧',
  ImageUrl: '',
  HasText: true,
}
/**
 * Takes unknown data, so that malformed replies can be passed too.
 */
const read = (data: unknown, code = 200, message?: string) =>
  readEvents({ code, message, data: data as HistoryData }, '获取数据失败')

it.each([
  ['a bare list is the only page', [event], 1],
  ['no pages count as one', { data: [event], totalPages: 0 }, 1],
  ['the server tells the pages', { data: [event], totalPages: 4 }, 4],
])('%s', (_, data, pages) => {
  expect(read(data)).toMatchObject({ pages, events: [{ id: 7, year: '1607年', hasText: true }] })
})

// Blank addresses become empty, a path gets the base URL in front, and a complete address stays
// unchanged.
it.each([
  [undefined, ''],
  ['  ', ''],
  ['/static/a.svg', `${$baseURL}/static/a.svg`],
  ['https://example.com/a.png', 'https://example.com/a.png'],
])('shows the picture %s at "%s"', (ImageUrl, image) => {
  expect(read([{ ...event, ImageUrl }])!.events[0]!.image).toBe(image)
})

it('reports why the list is empty, except when the session has ended', () => {
  // Silences the log entry that precedes the format error.
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  expect(() => read({ data: '?' })).toThrow('数据格式错误')
  // The server's message takes precedence over the general failure text.
  expect(() => read([], 500, '维护中')).toThrow('维护中')
  expect(() => read(null)).toThrow('获取数据失败')
  expect(readEvents(undefined, '')).toBeUndefined()
})
