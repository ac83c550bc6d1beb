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
  duration?: number
  cardData?: Record<string, unknown>
  extData?: Record<string, unknown>
}

const DUPLICATE_WINDOW = 5000

export const timeOf = ({ timestamp }: Pick<ChatMessage, 'timestamp'>) => Date.parse(timestamp)

export const hasServerId = ({ messageId, tempMessageId, serverMessageId }: ChatMessage) =>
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

/** The ids that a message is known by. A sender chooses the temporary one, so they count per sender. */
export const idsOf = (message: Pick<ChatMessage, 'fromUserCode' | 'messageId' | 'tempMessageId' | 'serverMessageId'>) =>
  [message.tempMessageId, message.messageId, message.serverMessageId]
    .filter(Boolean)
    .map((id) => `${message.fromUserCode}:${id}`)

/** Stays the same from sending to confirmation. */
export const keyOfMessage = (message: ChatMessage) =>
  idsOf(message)[0] ?? `${message.fromUserCode}:${message.timestamp}:${message.content}`

/** The position after the last message that is not later than `time`. */
function positionAfter(messages: ChatMessage[], time: number) {
  let [low, high] = [0, messages.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if (timeOf(messages[middle]!) > time) high = middle
    else low = middle + 1
  }
  return low
}

/** Finds a duplicate that shares no id; it can only be close in time. */
export const findByContent = (messages: ChatMessage[], message: ChatMessage) =>
  messages
    .slice(
      positionAfter(messages, timeOf(message) - DUPLICATE_WINDOW),
      positionAfter(messages, timeOf(message) + DUPLICATE_WINDOW),
    )
    .find((one) => sharesContent(one, message))

export const findMessage = (messages: ChatMessage[], message: ChatMessage) =>
  messages.find((one) => sharesId(one, message)) ?? findByContent(messages, message)

const insertSorted = (messages: ChatMessage[], message: ChatMessage) =>
  messages.toSpliced(positionAfter(messages, timeOf(message)), 0, message)

/** Lays a newer copy over a known one; the higher status wins. */
export const mergeMessages = (known: ChatMessage, message: ChatMessage): ChatMessage => ({
  ...known,
  ...message,
  status: (rank(known) > rank(message) ? known : message).status,
})

/** Returns the conversation with `message` inserted, in place of its `former` version if it has one. */
export function replaceMessage(messages: ChatMessage[], message: ChatMessage, former?: ChatMessage) {
  if (!former) return insertSorted(messages, message)
  const position = messages.lastIndexOf(former)
  if (former.timestamp === message.timestamp) return messages.with(position, message)
  return insertSorted(messages.toSpliced(position, 1), message)
}

/** Returns the conversation with `message` inserted, or merged into its `known` duplicate. */
export const withMessage = (messages: ChatMessage[], message: ChatMessage, known?: ChatMessage) =>
  replaceMessage(messages, known ? mergeMessages(known, message) : message, known)

export const partnerOf = ({ fromUserCode, toUserCode }: ChatMessage, userCode: string) =>
  fromUserCode === userCode ? toUserCode : fromUserCode

export const isUnreadFrom =
  (partner: string) =>
  ({ fromUserCode, status }: ChatMessage) =>
    fromUserCode === partner && status !== 'read'

export const isReadFrom =
  (partner: string) =>
  ({ fromUserCode, status }: ChatMessage) =>
    fromUserCode === partner && status === 'read'

/** Whether it is an own message that the server hasn't confirmed. */
export const isUnsent = (message: ChatMessage) =>
  ['pending', 'retrying', 'sending'].includes(message.status ?? '') && !hasServerId(message)

/** Whether its picture or video is still a file on this phone. */
export const needsUpload = ({ mediaUrl }: MessagePayload) => String(mediaUrl).startsWith('blob:')
