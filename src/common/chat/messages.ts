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
  noticeData?: { title?: string, level?: string, timestamp?: string }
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

export const hasServerId = ({ messageId, tempMessageId, serverMessageId }: ChatMessage) =>
  Boolean(serverMessageId || (messageId && messageId !== tempMessageId))

const idFields = ['messageId', 'tempMessageId', 'serverMessageId'] as const

const sharesId = (one: ChatMessage, other: ChatMessage) =>
  idFields.some((field) => one[field] && one[field] === other[field])

/** Two records of one message, one of which the server hasn't numbered. Equal texts with ids of their own are two. */
const sharesContent = (one: ChatMessage, other: ChatMessage) =>
  !(hasServerId(one) && hasServerId(other))
  && !(one.tempMessageId && other.tempMessageId)
  && one.content === other.content
  && one.fromUserCode === other.fromUserCode
  && one.messageType === other.messageType
  && Math.abs(timeOf(one) - timeOf(other)) < SAME_MOMENT

const rank = ({ status }: ChatMessage) => Math.max(0, statusOrder.indexOf(status as MessageStatus))

export const findMessage = (messages: ChatMessage[], message: ChatMessage) =>
  messages.find((one) => sharesId(one, message)) ?? messages.find((one) => sharesContent(one, message))

/** The conversation with a message that is new, or that was known and is now known better. */
export function withMessage(messages: ChatMessage[], message: ChatMessage) {
  const known = findMessage(messages, message)
  if (!known) return [...messages, message].sort((one, other) => timeOf(one) - timeOf(other) || 0)
  const { status } = rank(known) > rank(message) ? known : message
  return messages.map((one) => (one === known ? { ...known, ...message, status } : one))
}

/** The other side of a message. */
export const partnerOf = ({ fromUserCode, toUserCode }: ChatMessage, userCode: string) =>
  (fromUserCode === userCode ? toUserCode : fromUserCode)

/** Messages of the other side that nobody has looked at. */
export const newsFrom = (partner: string, messages: ChatMessage[]) =>
  messages.filter(({ fromUserCode, status }) => fromUserCode === partner && status !== 'read')
