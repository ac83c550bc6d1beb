/*
 * Moves unsent messages from the chat store to the hub and writes each outcome back to the store
 * as a status. `flush` picks the messages, `submit` sends one of them, and `handleRejection` plans
 * another `flush` after a refusal. The messages stay in the store; only the ids in flight and the
 * refusal counts live here, both keyed by `tempMessageId`.
 */
import type { HubConnection } from '@/common/hub/hubConnection'
import { HubInvocationError } from '@/common/hub/signalR'
import { showToast } from '@/shell/feedback'
import type { ChatStore } from './chatStore'
import { needsUpload, type ChatMessage, type MessageStatus } from './messages'

const MAX_ATTEMPTS = 4
const RETRY_DELAY = 3000

interface SendResult {
  messageId?: string
  delivered?: boolean
  status?: MessageStatus
}

/** Fields that are not sent to the hub. */
const localFields = ['messageId', 'serverMessageId', 'fromUserCode', 'toUserCode', 'timestamp', 'status']

const payloadOf = (message: ChatMessage) =>
  JSON.stringify(Object.fromEntries(Object.entries(message).filter(([field]) => !localFields.includes(field))))

/**
 * A status named by the hub wins over `delivered`; a null reply counts as 'sent'.
 */
const outcomeOf = (result: SendResult | null) => result?.status ?? (result?.delivered ? 'delivered' : 'sent')

/**
 * Sends the store's unsent messages. Unacknowledged ones are resent after a reconnect; the hub and the receiver
 * deduplicate them by `tempMessageId`.
 */
export function openOutbox(store: ChatStore, hub: HubConnection) {
  const inFlight = new Set<string>()
  const rejections = new Map<string, number>()

  function handleRejection(tempMessageId: string, reason: string) {
    // Counts this refusal too: the first three give 'retrying' and a flush 3 seconds later, the
    // fourth gives 'failed' and the toast. Dropping the count then lets a later resend start
    // afresh.
    const tries = (rejections.get(tempMessageId) ?? 0) + 1
    if (tries < MAX_ATTEMPTS) rejections.set(tempMessageId, tries)
    else rejections.delete(tempMessageId)
    store.setStatus({ tempMessageId }, tries < MAX_ATTEMPTS ? 'retrying' : 'failed')
    if (tries < MAX_ATTEMPTS) setTimeout(flush, RETRY_DELAY)
    else showToast(reason)
  }

  async function submit(message: ChatMessage, tempMessageId: string) {
    // Set before the first await, so that a flush during the call skips this message instead of
    // sending it twice.
    inFlight.add(tempMessageId)
    store.setStatus({ tempMessageId }, 'sending')
    try {
      const result = (await hub.invoke('SendMessage', message.toUserCode, payloadOf(message))) as SendResult | null
      store.setStatus({ tempMessageId, messageId: result?.messageId }, outcomeOf(result))
    } catch (error) {
      // Any other error is not counted as a refusal and leaves the status at 'sending'.
      if (error instanceof HubInvocationError) handleRejection(tempMessageId, error.message)
    } finally {
      inFlight.delete(tempMessageId)
    }
  }

  function flush() {
    if (!hub.isOpen.value) return
    for (const message of store.unsent()) {
      const { tempMessageId } = message
      if (tempMessageId && !inFlight.has(tempMessageId) && !needsUpload(message)) void submit(message, tempMessageId)
    }
  }
  return { flush }
}
