/*
 * Pins down when two messages count as one and where the result lands in the list.
 */
import { expect, it } from 'vitest'
import { findMessage, withMessage, type ChatMessage } from './messages'

/**
 * Month 11 is December, as months count from 0.
 */
const at = (second: number) => new Date(Date.UTC(2026, 11, 26, 8, 0, second)).toISOString()

const message = (fields: Partial<ChatMessage>): ChatMessage => ({
  fromUserCode: '1',
  toUserCode: '2',
  content: '好',
  messageType: 'text',
  timestamp: at(0),
  ...fields,
})
/**
 * The match that `findMessage` returns tells `withMessage` which entry to replace; without one the
 * list grows to two.
 */
const add = (known: ChatMessage, incoming: ChatMessage) =>
  withMessage([known], incoming, findMessage([known], incoming))
const pending = message({ messageId: 'temp_a', tempMessageId: 'temp_a', status: 'pending' })

// A shared own id matches even a minute apart. Without it, an equal text matches a pending message
// after 3 seconds but not after 6, and two texts that are both pending or both known to the server
// stay separate.
it.each<[string, ChatMessage, Partial<ChatMessage>, number]>([
  ['the echo of an own message', pending, { messageId: 's1', tempMessageId: 'temp_a', timestamp: at(60) }, 1],
  ['an echo that lost the own id', pending, { messageId: 's1', timestamp: at(3) }, 1],
  ['an equal text much later', pending, { messageId: 's1', timestamp: at(6) }, 2],
  ['two equal texts on their way', pending, { messageId: 'temp_b', tempMessageId: 'temp_b', timestamp: at(1) }, 2],
  ['two equal texts that the server knows', message({ messageId: 's1' }), { messageId: 's2', timestamp: at(1) }, 2],
  [
    'a message that was sent twice',
    message({ messageId: 's1', tempMessageId: 'temp_a' }),
    { messageId: 's2', tempMessageId: 'temp_a' },
    1,
  ],
])('detects duplicates: %s', (_, known, incoming, count) => {
  expect(add(known, message(incoming))).toHaveLength(count)
})

it('keeps the higher status of a duplicate, and the chronological order', () => {
  const read = message({ messageId: 's1', status: 'read', timestamp: at(5) })
  // A late `received` must not undo `read`.
  expect(add(read, message({ messageId: 's1', status: 'received' }))[0]?.status).toBe('read')
  const slowClock = [{ ...pending, timestamp: at(0) }, read]
  // The server's time moves the message from second 0 to 9, and so behind the one at 5.
  const corrected = withMessage(slowClock, message({ messageId: 's2', timestamp: at(9) }), slowClock[0])
  expect(corrected.map(({ messageId }) => messageId)).toEqual(['s1', 's2'])
  // Arriving last doesn't matter: second 1 goes before second 5.
  const late = add(read, message({ messageId: 's0', content: '早', timestamp: at(1) }))
  expect(late.map(({ messageId }) => messageId)).toEqual(['s0', 's1'])
})
