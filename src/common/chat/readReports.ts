import type { HubConnection } from '@/common/hub/hubConnection'
import { HubInvocationError } from '@/common/hub/signalR'
import { MAX_READ_IDS } from '@contract/chat'
import type { ChatMessage } from './messages'

type Received = Pick<ChatMessage, 'fromUserCode' | 'messageId'>

const isUnknownMethod = (error: unknown) =>
  error instanceof HubInvocationError && /没有方法|unknown hub method|does not exist/i.test(error.message)

/**
 * Tells the hub which messages were read, by their ids: `MarkAsRead` also clears those still on their way, and a
 * dropped connection would lose them. It serves only for a hub that knows nothing else.
 */
export function openReadReports(hub: HubConnection, onReported: () => void) {
  /** Message ids by partner. */
  const unreported = new Map<string, Set<string>>()
  /** Partners whose chat the user has opened since the last report; only these justify `MarkAsRead`. */
  const opened = new Set<string>()
  const reporting = new Set<string>()
  let acceptsIds = true

  function remember(partner: string, messages: Received[]) {
    const ids = unreported.get(partner) ?? new Set()
    for (const { messageId } of messages) if (messageId) ids.add(messageId)
    unreported.set(partner, ids)
  }

  async function reportIds(partner: string, ids: Set<string>) {
    try {
      while (ids.size) {
        const batch = [...ids].slice(0, MAX_READ_IDS)
        await hub.invoke('MarkMessagesAsRead', partner, batch)
        batch.forEach((id) => ids.delete(id))
      }
    } catch (error) {
      if (!isUnknownMethod(error)) throw error
      acceptsIds = false
    }
  }

  async function report([partner, ids]: [string, Set<string>]) {
    if (reporting.has(partner)) return
    reporting.add(partner)
    try {
      if (acceptsIds) await reportIds(partner, ids)
      if (!acceptsIds && !opened.has(partner)) return
      if (!acceptsIds) await hub.invoke('MarkAsRead', partner)
      opened.delete(partner)
      unreported.delete(partner)
      onReported()
    } catch (error) {
      if (error instanceof HubInvocationError) console.error('标记消息为已读失败:', error)
    } finally {
      reporting.delete(partner)
    }
  }

  /** What fails stays for the next flush. */
  const flush = () => Promise.all([...unreported].map(report))

  return {
    flush,
    /** Whether the hub's unread count for the partner is too high. */
    isPending: (partner: string) => unreported.has(partner),

    add(partner: string, messages: Received[]) {
      remember(partner, messages)
      opened.add(partner)
      void flush()
    },

    /** A message that the hub delivered again although it was read. */
    addRepeated: (message: Received) => remember(message.fromUserCode, [message]),
  }
}
