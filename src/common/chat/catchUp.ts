import { until } from '@vueuse/core'
import { shallowReactive } from 'vue'
import type { HubConnection } from '@/common/hub/hubConnection'
import { HubInvocationError, isUnknownMethod } from '@/common/hub/signalR'
import type { ChatStore } from './chatStore'
import { hasServerId, isReadFrom, timeOf, type ChatMessage } from './messages'

/** The hub numbers its messages. */
export type NumberedMessage = ChatMessage & { position: number }

interface LatestMessages {
  messages: NumberedMessage[]
  next: number | null
}

/**
 * Brings the phone up to date in batches. What it has of a conversation is without a gap from some message on, and
 * `store.progress` says how far; everything before comes as the user scrolls up.
 */
export function openCatchUp(store: ChatStore, hub: HubConnection, receive: (message: NumberedMessage) => void) {
  /** Partners whose conversation is on the phone from its first message on. */
  const complete = new Set<string>()
  const loadingOlder = shallowReactive(new Set<string>())
  /** Whether what now arrives by itself follows on the last batch. */
  let isUpToDate = false

  async function loadMissed() {
    for (;;) {
      const { position, next } = store.progress()!
      const messages = (await hub.invoke('GetMessagesAfter', position)) as NumberedMessage[]
      if (!messages.length) return
      messages.forEach(receive)
      store.setProgress({ position: messages.at(-1)!.position, next })
    }
  }

  /** The ends of some conversations. The first batch also says how far the phone has come. */
  async function loadConversations(before: number | null) {
    const { messages, next } = (await hub.invoke('GetLatestMessages', before)) as LatestMessages
    messages.forEach(receive)
    const position = store.progress()?.position ?? Math.max(0, ...messages.map((message) => message.position))
    store.setProgress({ position, next })
  }

  /** Waits for the line as long as it takes. */
  async function fetchOlder(partner: string): Promise<NumberedMessage[]> {
    await until(hub.isOpen).toBe(true)
    const oldest = store.messagesWith(partner).find(hasServerId)
    const before = oldest ? timeOf(oldest) : Number.MAX_SAFE_INTEGER
    try {
      return (await hub.invoke('GetOlderMessages', partner, before)) as NumberedMessage[]
    } catch (error) {
      if (error instanceof HubInvocationError) throw error
      return fetchOlder(partner)
    }
  }

  return {
    loadingOlder,

    /** Rejects when the line is cut, and goes on from there the next time. */
    async run() {
      isUpToDate = false
      try {
        // The latest ones first, also when everything is read again.
        if (!store.progress()?.position) await loadConversations(null)
        await loadMissed()
        isUpToDate = true
        for (let next; (next = store.progress()!.next);) await loadConversations(next)
      } catch (error) {
        if (!isUnknownMethod(error)) throw error
        await hub.invoke('PullOfflineMessages')
      }
    },

    /** Asks how far another device has read where the hub counts fewer unread messages than the phone has. */
    async loadReads(counts: Record<string, number>) {
      for (const partner of Object.keys(store.conversations.value)) {
        const uncounted = store.unreadFrom(partner).at(-1 - (counts[partner] ?? 0))
        if (!uncounted) continue
        // The count alone doesn't tell: a new database of the server doesn't know what this phone had before.
        const messages = await hub.invoke('GetOlderMessages', partner, timeOf(uncounted) + 1).catch(() => [])
        const lastRead = (messages as NumberedMessage[]).find(isReadFrom(partner))
        if (lastRead) store.markAsRead(partner, timeOf(lastRead))
      }
    },

    noteArrival({ position = 0 }: Partial<NumberedMessage>) {
      const progress = store.progress()
      if (isUpToDate && progress && position > progress.position) store.setProgress({ ...progress, position })
    },

    /** Does nothing once the conversation is complete. */
    async loadOlder(partner: string) {
      if (!partner || complete.has(partner) || loadingOlder.has(partner)) return
      loadingOlder.add(partner)
      try {
        const messages = await fetchOlder(partner)
        if (!messages.length) complete.add(partner)
        // The hub may not have heard yet how far the user has read.
        const lastRead = store.messagesWith(partner).findLast(isReadFrom(partner))
        const isRead = (message: ChatMessage) => lastRead && timeOf(message) < timeOf(lastRead)
        for (const message of messages) receive(isRead(message) ? { ...message, status: 'read' } : message)
      } finally {
        loadingOlder.delete(partner)
      }
    },
  }
}
