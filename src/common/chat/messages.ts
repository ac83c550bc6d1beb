/** In ascending precedence: merging duplicates keeps the later status. */
const statusOrder = ['failed', 'pending', 'retrying', 'sending', 'sent', 'delivered', 'received', 'read'] as const

export type MessageStatus = (typeof statusOrder)[number]

/** The part of a message that the sender provides. */
export interface MessagePayload {
  content: string
  messageType: 'text' | 'image' | 'video' | 'notice' | 'card'
  mediaUrl?: string
  mediaThumb?: string
  mediaMeta?: Record<string, unknown>
  noticeData?: { title?: string; level?: string; timestamp?: string }
}

export interface ChatMessage extends MessagePayload {
  messageId?: string
  /** Client-generated id that identifies a resent message. */
  tempMessageId?: string
  serverMessageId?: string
  fromUserCode: string
  toUserCode: string
  timestamp: string
  status?: MessageStatus
  cardData?: Record<string, unknown>
  extData?: Record<string, unknown>
}

const DUPLICATE_WINDOW = 5000

const timeOf = ({ timestamp }: ChatMessage) => Date.parse(timestamp)

const hasServerId = ({ messageId, tempMessageId, serverMessageId }: ChatMessage) =>
  Boolean(serverMessageId || (messageId && messageId !== tempMessageId))

const sharesId = (one: ChatMessage, other: ChatMessage) =>
  (one.messageId && one.messageId === other.messageId) ||
  (one.tempMessageId && one.tempMessageId === other.tempMessageId) ||
  (one.serverMessageId && one.serverMessageId === other.serverMessageId)

/** Matches duplicates by content when one has no server id yet. Equal texts with distinct ids are distinct messages. */
const sharesContent = (one: ChatMessage, other: ChatMessage) =>
  one.content === other.content &&
  !(hasServerId(one) && hasServerId(other)) &&
  !(one.tempMessageId && other.tempMessageId) &&
  one.fromUserCode === other.fromUserCode &&
  one.messageType === other.messageType &&
  Math.abs(timeOf(one) - timeOf(other)) < DUPLICATE_WINDOW

const rank = ({ status }: ChatMessage) => Math.max(0, statusOrder.indexOf(status as MessageStatus))

export const findMessage = (messages: ChatMessage[], message: ChatMessage) =>
  messages.find((one) => sharesId(one, message)) ?? messages.find((one) => sharesContent(one, message))

/** Inserts by timestamp, searching from the end because the message is usually the newest. */
const insertSorted = (messages: ChatMessage[], message: ChatMessage) =>
  messages.toSpliced(messages.findLastIndex((one) => !(timeOf(one) > timeOf(message))) + 1, 0, message)

/** Returns the conversation with `message` inserted, or merged into its `known` duplicate. */
export function withMessage(messages: ChatMessage[], message: ChatMessage, known?: ChatMessage) {
  if (!known) return insertSorted(messages, message)
  const { status } = rank(known) > rank(message) ? known : message
  const updated = { ...known, ...message, status }
  if (known.timestamp === updated.timestamp) return messages.with(messages.indexOf(known), updated)
  return insertSorted(
    messages.filter((one) => one !== known),
    updated,
  )
}

export const partnerOf = ({ fromUserCode, toUserCode }: ChatMessage, userCode: string) =>
  fromUserCode === userCode ? toUserCode : fromUserCode

export const isUnreadFrom =
  (partner: string) =>
  ({ fromUserCode, status }: ChatMessage) =>
    fromUserCode === partner && status !== 'read'

/** Whether it is an own message that the server hasn't confirmed. */
export const isUnsent = (message: ChatMessage) =>
  ['pending', 'retrying', 'sending'].includes(message.status ?? '') && !hasServerId(message)
