import type { HubConnection } from '@/common/hub/hubConnection'
import { HubInvocationError, isUnknownMethod } from '@/common/hub/signalR'
import { timeOf, type ChatMessage } from './messages'

type Read = Pick<ChatMessage, 'messageId' | 'timestamp'>

/**
 * Tells the hub up to which message each conversation was read. `MarkAsRead` names none, and so would also clear those
 * still on their way; it serves only for a hub that knows nothing else.
 */
export function openReadReports(hub: HubConnection, onReported: () => void) {
  /** The last message read, by partner. */
  const unreported = new Map<string, Read>()
  /** Partners whose chat the user has opened since the last report; only these justify `MarkAsRead`. */
  const opened = new Set<string>()
  const reporting = new Set<string>()
  const reported = new Set<string>()
  let acceptsIds = true

  function remember(partner: string, message: Read) {
    const known = unreported.get(partner)
    if (!known || timeOf(known) <= timeOf(message)) unreported.set(partner, message)
  }

  async function reportId(partner: string, { messageId = '' }: Read) {
    try {
      await hub.invoke('MarkMessagesAsRead', partner, [messageId])
      reported.add(messageId)
    } catch (error) {
      if (!isUnknownMethod(error)) throw error
      acceptsIds = false
    }
  }

  async function report([partner, message]: [string, Read]) {
    if (reporting.has(partner)) return
    reporting.add(partner)
    try {
      if (acceptsIds) await reportId(partner, message)
      if (!acceptsIds && !opened.has(partner)) return
      if (!acceptsIds) await hub.invoke('MarkAsRead', partner)
      opened.delete(partner)
      if (unreported.get(partner) === message) unreported.delete(partner)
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

    /** The user has read the conversation up to this message. */
    add(partner: string, message: Read) {
      remember(partner, message)
      opened.add(partner)
      void flush()
    },

    /** For what the hub takes for unread although it was read here: its report was lost. Once for each message. */
    repeat(partner: string, message: Read) {
      if (!reported.has(message.messageId ?? '')) remember(partner, message)
    },
  }
}
