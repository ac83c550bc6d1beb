/** From the weakest claim to the strongest; a message that is known twice keeps the stronger one. */
const statusOrder = ['failed', 'pending', 'retrying', 'sending', 'sent', 'delivered', 'received', 'read'] as const

export type MessageStatus = (typeof statusOrder)[number]

/** What the sender gives; it travels as it is. */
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
  /** The sender's own id, by which a message that was sent again is known. */
  tempMessageId?: string
  serverMessageId?: string
  fromUserCode: string
  toUserCode: string
  timestamp: string
  status?: MessageStatus
  cardData?: Record<string, unknown>
  extData?: Record<string, unknown>
}

const SAME_MOMENT = 5000

const timeOf = ({ timestamp }: ChatMessage) => Date.parse(timestamp)

const hasServerId = ({ messageId, tempMessageId, serverMessageId }: ChatMessage) =>
  Boolean(serverMessageId || (messageId && messageId !== tempMessageId))

const sharesId = (one: ChatMessage, other: ChatMessage) =>
  (one.messageId && one.messageId === other.messageId) ||
  (one.tempMessageId && one.tempMessageId === other.tempMessageId) ||
  (one.serverMessageId && one.serverMessageId === other.serverMessageId)

/** Two records of one message, one of which the server hasn't numbered. Equal texts with ids of their own are two. */
const sharesContent = (one: ChatMessage, other: ChatMessage) =>
  one.content === other.content &&
  !(hasServerId(one) && hasServerId(other)) &&
  !(one.tempMessageId && other.tempMessageId) &&
  one.fromUserCode === other.fromUserCode &&
  one.messageType === other.messageType &&
  Math.abs(timeOf(one) - timeOf(other)) < SAME_MOMENT

const rank = ({ status }: ChatMessage) => Math.max(0, statusOrder.indexOf(status as MessageStatus))

export const findMessage = (messages: ChatMessage[], message: ChatMessage) =>
  messages.find((one) => sharesId(one, message)) ?? messages.find((one) => sharesContent(one, message))

/** Mostly the newest, so its place is looked for from the end. */
const inOrder = (messages: ChatMessage[], message: ChatMessage) =>
  messages.toSpliced(messages.findLastIndex((one) => !(timeOf(one) > timeOf(message))) + 1, 0, message)

/** The conversation with a message that is new, or that was `known` and is now known better. */
export function withMessage(messages: ChatMessage[], message: ChatMessage, known?: ChatMessage) {
  if (!known) return inOrder(messages, message)
  const { status } = rank(known) > rank(message) ? known : message
  const better = { ...known, ...message, status }
  if (known.timestamp === better.timestamp) return messages.with(messages.indexOf(known), better)
  return inOrder(
    messages.filter((one) => one !== known),
    better,
  )
}

/** The other side of a message. */
export const partnerOf = ({ fromUserCode, toUserCode }: ChatMessage, userCode: string) =>
  fromUserCode === userCode ? toUserCode : fromUserCode

/** Whether the other side wrote it and nobody has looked at it. */
export const isNewsFrom =
  (partner: string) =>
  ({ fromUserCode, status }: ChatMessage) =>
    fromUserCode === partner && status !== 'read'

/** Whether it is an own message that the server hasn't confirmed. */
export const isUnsent = (message: ChatMessage) =>
  ['pending', 'retrying', 'sending'].includes(message.status ?? '') && !hasServerId(message)
