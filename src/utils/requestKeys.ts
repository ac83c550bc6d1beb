import type { Headers, NetworkReply } from '@/shell/network'
import { randomId } from './randomId'

/** Keys of the requests that have no answer yet, by what they send. */
const unanswered = new Map<string, string>()

/**
 * A request whose reply was lost may have taken effect: the same content goes out with the same key until an answer
 * arrives, so that the server does it only once.
 */
export async function sendWithKey(content: unknown[], send: (header: Headers) => Promise<NetworkReply>) {
  const record = JSON.stringify(content)
  const key = unanswered.get(record) ?? `${Date.now()}-${randomId()}`
  unanswered.set(record, key)
  const reply = await send({ 'Idempotency-Key': key })
  if (reply.statusCode < 500) unanswered.delete(record)
  return reply
}
