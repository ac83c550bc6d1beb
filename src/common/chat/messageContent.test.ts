/*
 * Feeds messages of various shapes, also malformed ones, to the functions that turn them into
 * previews, addresses, cards and times. The mocked chat returns what it is given, so the sending
 * helpers supply their real payloads as input. Expected texts include the fallbacks for missing or
 * unusable fields.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { $baseURL } from '@/utils/request'
import { formatChatTime } from './chatList'
import { cardOf, durationOf, mediaAddress, previewOf } from './messageContent'
import type { ChatMessage } from './messages'
import { sendCardMessage, sendImageMessage, sendNoticeMessage, sendVideoMessage } from './sending'

vi.mock('./chatManager', () => ({ ensureChat: () => ({ send: (_: string, payload: object) => payload }) }))

/**
 * An upload path under a foreign host is moved to the app's server, whereas other http(s)
 * addresses are kept whole.
 */
const UPLOAD = '/uploads/0b0e9f6e-26a1-4a0c-9d5e-3f1f6a2b7c11.png'

const message = (fields: object) => fields as ChatMessage

// The clock set in the last test would otherwise stay in force.
afterEach(() => {
  vi.useRealTimers()
})

// `constructor` exists on every object's prototype, so it shows that only own preview types count;
// its content is an object and yields no text either.
it.each([
  [{ messageType: 'text', content: '' }, '文本消息'],
  [sendImageMessage('2', '/a.png'), '[图片]'],
  [sendVideoMessage('2', '/a.mp4'), '[视频]'],
  [{ messageType: 'card', cardData: { nickname: '苏念' } }, '[名片] 苏念'],
  [sendCardMessage('2', { userCode: '3' }), '[名片] 用户'],
  [sendNoticeMessage('2', '', '明天停课'), '[公告] 系统通知'],
  [{ messageType: 'constructor', content: { text: '?' } }, '未知消息类型'],
])('previews %j', (fields, preview) => {
  expect(previewOf(message(fields))).toBe(preview)
})

it.each([
  ['https://files.example/a.png?key=1,2', 'https://files.example/a.png?key=1,2'],
  ['/uploads/a.png', `${$baseURL}/uploads/a.png`],
  [`http://192.168.1.7:8080${UPLOAD}`, $baseURL + UPLOAD],
  ['javascript:alert(1)', ''],
  ['data:text/html,x', ''],
  ['file:///etc/passwd', ''],
  ['blob:http://localhost/1', ''],
  ['//elsewhere.example/a.png', ''],
  [{ href: '/a.png' }, ''],
])("loads a partner's address %j as %j", (address, loaded) => {
  // False marks a partner's message, for which even a blob path comes out empty.
  expect(mediaAddress(address, false)).toBe(loaded)
})

it('reads a card from the content too, but opens only one from mediaMeta', () => {
  const content = JSON.stringify({ mediaMeta: { userCode: '3', userName: '苏念', avatar: 'javascript:1' } })
  // The nested user code is ignored, so such a card has a name but leads to nobody, and its script
  // address is emptied.
  expect(cardOf(message({ content }))).toEqual({ userCode: '', name: '苏念', avatar: '', introduce: '' })
  expect(cardOf(message({ content: 'null' })).name).toBe('用户名片')
})

it('writes durations and the times of the chat list', () => {
  // 65.4 seconds become 01:05, and 3600 stay in minutes as 60:00.
  const durations = [undefined, 'x', '65.4', 3600].map((duration) => durationOf(message({ mediaMeta: { duration } })))
  expect(durations).toEqual(['00:00', '00:00', '01:05', '60:00'])
  vi.setSystemTime(new Date(2026, 2, 9, 0, 30))
  // 23:59 is just 31 minutes before the set time but counts as yesterday: calendar days decide,
  // not elapsed hours.
  const times = [new Date(2026, 2, 9), new Date(2026, 2, 8, 23, 59), new Date(2026, 2, 7, 9, 5)]
  expect(times.map((time) => formatChatTime(time.toISOString()))).toEqual([
    '今天 00:00',
    '昨天 23:59',
    '03月07日 09:05',
  ])
})
