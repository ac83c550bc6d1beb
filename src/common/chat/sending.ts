import { ensureChat } from './chatManager'
import type { MessagePayload } from './messages'

/** Each function queues one message and returns it; the chat shows how it fares. They throw for what can't be sent. */

interface Card {
  userCode: string
  nickname?: string
  avatar?: string
  introduce?: string
}

export function requireChat() {
  const chat = ensureChat()
  if (!chat) throw new Error('当前用户未设置')
  return chat
}

export function sendTextMessage(toUserCode: string, content: string) {
  if (!content) throw new Error('无效的文本内容')
  return requireChat().send(toUserCode, { content, messageType: 'text' })
}

const sendMedia = (toUserCode: string, messageType: 'image' | 'video', url: string, details: Partial<MessagePayload>) =>
  requireChat().send(toUserCode, { ...details, content: url, mediaUrl: url, messageType })

/** For a picture that is on the server already. */
export function sendImageMessage(toUserCode: string, url: string, thumbUrl = '', mediaMeta = {}) {
  if (!url) throw new Error('图片URL不能为空')
  return sendMedia(toUserCode, 'image', url, { mediaThumb: thumbUrl || url, mediaMeta })
}

/** For a video that is on the server already. */
export function sendVideoMessage(toUserCode: string, url: string, thumbUrl = '', mediaMeta = {}) {
  if (!url) throw new Error('视频URL不能为空')
  return sendMedia(toUserCode, 'video', url, { mediaThumb: thumbUrl, mediaMeta })
}

export function cardPayload(card: Partial<Card> | undefined): MessagePayload {
  if (!card?.userCode) throw new Error('名片信息不完整')
  const mediaMeta = { avatar: '', introduce: '', ...card, nickname: card.nickname || '用户' }
  return { content: `${mediaMeta.nickname}的名片`, messageType: 'card', mediaMeta }
}

/** Recommends a user. */
export const sendCardMessage = (toUserCode: string, card: Card) => requireChat().send(toUserCode, cardPayload(card))

export function sendNoticeMessage(toUserCode: string, title: string, content: string, level = 'info') {
  if (!content) throw new Error('通知内容不能为空')
  const noticeData = { title: title || '系统通知', level, timestamp: new Date().toISOString() }
  return requireChat().send(toUserCode, { messageType: 'notice', content, noticeData })
}
