import type { HubLink } from '@/common/hub/hubLink'
import { HubRefusal } from '@/common/hub/signalR'
import type { ChatStore } from './chatStore'
import type { ChatMessage, MessageStatus } from './messages'

const MOST_TRIES = 4
const RETRY_DELAY = 3000

interface SendAnswer {
  messageId?: string
  delivered?: boolean
  status?: MessageStatus
}

/** The phone's own notes on a message, which don't travel. */
const notes = ['messageId', 'serverMessageId', 'fromUserCode', 'toUserCode', 'timestamp', 'status']

const payloadOf = (message: ChatMessage) =>
  JSON.stringify(Object.fromEntries(Object.entries(message).filter(([field]) => !notes.includes(field))))

const outcomeOf = (answer: SendAnswer | null) => answer?.status ?? (answer?.delivered ? 'delivered' : 'sent')

/**
 * Sends what the store holds unsent. A message that got no answer goes out again on the next connection; its own id
 * tells the hub and the receiver that it is the same one.
 */
export function openOutbox(store: ChatStore, hub: HubLink) {
  const underway = new Set<string>()
  const refusals = new Map<string, number>()

  function refused(tempMessageId: string) {
    const tries = (refusals.get(tempMessageId) ?? 0) + 1
    refusals.set(tempMessageId, tries)
    store.setStatus({ tempMessageId }, tries < MOST_TRIES ? 'retrying' : 'failed')
    if (tries < MOST_TRIES) setTimeout(flush, RETRY_DELAY)
  }

  async function submit(message: ChatMessage, tempMessageId: string) {
    underway.add(tempMessageId)
    store.setStatus({ tempMessageId }, 'sending')
    try {
      const answer = (await hub.invoke('SendMessage', message.toUserCode, payloadOf(message))) as SendAnswer | null
      store.setStatus({ tempMessageId, messageId: answer?.messageId }, outcomeOf(answer))
    } catch (error) {
      if (error instanceof HubRefusal) refused(tempMessageId)
    } finally {
      underway.delete(tempMessageId)
    }
  }

  function flush() {
    if (!hub.isOpen.value) return
    for (const message of store.unsent()) {
      const { tempMessageId } = message
      if (tempMessageId && !underway.has(tempMessageId)) void submit(message, tempMessageId)
    }
  }
  return { flush }
}
