/*
 * Passes chat messages between accounts and keeps what is unread in memory, under the receiver's
 * code. Sending stores a message and calls the receiver's open connections; marking as read drops
 * what came from one sender. Counting and pulling leave the map as it is, so a message can be
 * pulled again until its sender is marked as read.
 */
import { randomUUID } from 'node:crypto'
import { accountOf } from '../kernel/accounts'
import { createHub, type Caller } from '../kernel/hub'
import { resettable } from '../kernel/state'

interface Message {
  messageId: string
  fromUserCode: string
  toUserCode: string
  timestamp: string
  tempMessageId?: string
}

/** What each user has not read yet. */
const unread = resettable(() => new Map<string, Message[]>())
/** Server ids by sender and the sender's own id: a message that arrives again is the same message. */
const known = resettable(() => new Map<string, string>())

const unreadOf = (userCode: string) => unread.current.get(userCode) ?? []

/**
 * Stores first, so a receiver without a connection still finds the message when pulling.
 */
function deliver(message: Message) {
  unread.current.set(message.toUserCode, [...unreadOf(message.toUserCode), message])
  for (const client of clientsOf(message.toUserCode)) client.call('ReceiveMessage', message)
}

function sendMessage({ user }: Caller, receiver: unknown, payload: unknown) {
  const toUserCode = String(receiver)
  if (!accountOf(toUserCode)) throw new Error('接收者不存在')
  const fields = JSON.parse(String(payload)) as { tempMessageId?: string }
  // If 200001 sends "t1" twice, both calls look up "200001/t1": the second returns the first id,
  // without an echo or a delivery. Without an id of the sender's own, a random one makes the key
  // new.
  const ownId = `${user.userCode}/${fields.tempMessageId ?? randomUUID()}`
  const messageId = known.current.get(ownId) ?? randomUUID()
  if (!known.current.has(ownId)) {
    const addresses = { fromUserCode: user.userCode, toUserCode }
    // The payload is spread first, so it can't replace the sender, the receiver, the id or the
    // time.
    const message = { ...fields, ...addresses, messageId, timestamp: new Date().toISOString() }
    known.current.set(ownId, messageId)
    for (const client of clientsOf(user.userCode)) {
      client.call('MessageEcho', { message, tempMessageId: fields.tempMessageId })
    }
    // Whoever writes to himself has the echo already, and nothing becomes unread.
    if (toUserCode !== user.userCode) deliver(message)
  }
  return { messageId, delivered: clientsOf(toUserCode).length > 0 }
}

function markAsRead(reader: Caller, sender: unknown) {
  const { userCode } = reader.user
  unread.current.set(
    userCode,
    unreadOf(userCode).filter(({ fromUserCode }) => fromUserCode !== sender),
  )
  for (const client of clientsOf(userCode)) if (client !== reader) client.call('MessageRead', sender)
  return true
}

const { register, clientsOf } = createHub('/chatHub', {
  SendMessage: sendMessage,
  MarkAsRead: markAsRead,
  GetUnreadCount: ({ user }) => {
    const counts: Record<string, number> = {}
    for (const { fromUserCode } of unreadOf(user.userCode)) counts[fromUserCode] = (counts[fromUserCode] ?? 0) + 1
    return counts
  },
  PullOfflineMessages: ({ user, call }) => {
    for (const message of unreadOf(user.userCode)) call('ReceiveMessage', message)
    call('OfflineMessagesReceived')
  },
  Heartbeat: () => undefined,
})

export default register
