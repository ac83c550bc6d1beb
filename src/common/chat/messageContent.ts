import { readJson } from '@/shell/network'
import { withoutUploadHost } from '@/utils/format'
import { $baseURL } from '@/utils/request'
import { formatClock } from '@/utils/timeUtils'
import type { ChatMessage } from './messages'

/** What a message shows. Its fields come from the partner's app, so none is trusted to have its declared type. */

const asText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** An http(s) address, or a path on the app's server; empty for anything else. */
function remoteAddress(value: unknown) {
  const address = withoutUploadHost(asText(value))
  if (/^https?:\/\//i.test(address)) return address
  return /^\/(?![/\\])/.test(address) ? `${$baseURL}${address}` : ''
}

/** Only an own message may show a file of this phone. */
export const mediaAddress = (value: unknown, isOwn: boolean) =>
  isOwn && asText(value).startsWith('blob:') ? asText(value) : remoteAddress(value)

export function cardOf({ mediaMeta, content }: ChatMessage) {
  const parsed = typeof content === 'string' ? readJson(content) : content
  const nested = (parsed as Partial<ChatMessage> | null)?.mediaMeta
  return {
    userCode: asText(mediaMeta?.userCode),
    avatar: remoteAddress(mediaMeta?.avatar || nested?.avatar),
    name: asText(mediaMeta?.nickname || mediaMeta?.userName || nested?.nickname || nested?.userName) || '用户名片',
    introduce: asText(mediaMeta?.introduce || nested?.introduce),
  }
}

const previews: Record<ChatMessage['messageType'], (message: ChatMessage) => string> = {
  text: ({ content }) => asText(content) || '文本消息',
  image: () => '[图片]',
  video: () => '[视频]',
  card: ({ mediaMeta, cardData, extData }) =>
    `[名片] ${asText((mediaMeta ?? cardData ?? extData)?.nickname) || '用户'}`,
  notice: ({ noticeData, extData }) => `[公告] ${asText((noticeData ?? extData)?.title) || '系统通知'}`,
}

/** The line in the chat list. */
export const previewOf = (message: ChatMessage) =>
  Object.hasOwn(previews, message.messageType)
    ? previews[message.messageType](message)
    : asText(message.content) || '未知消息类型'

/** A video's length; minutes may exceed 59. */
export function durationOf({ duration, mediaMeta }: ChatMessage) {
  const seconds = Number(duration || mediaMeta?.duration)
  return formatClock(Number.isFinite(seconds) && seconds > 0 ? seconds : 0)
}

const SHORTEST_SIDE = 100
const LONGEST_SIDE = 200

/** The box of a picture or video in pixels. It is known before the file loads, so nothing moves when it does. */
export function mediaBoxOf({ mediaMeta }: ChatMessage) {
  const ratio = Number(mediaMeta?.width) / Number(mediaMeta?.height) || 1
  const side = (share: number) => Math.round(Math.max(SHORTEST_SIDE, LONGEST_SIDE * Math.min(1, share)))
  return { width: side(ratio), height: side(1 / ratio) }
}
