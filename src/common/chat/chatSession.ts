/*
 * Ties one user's hub connection to the stored conversations and gives the caller a single object
 * to read from and act on. When the connection opens, a sync flushes waiting messages, catches up
 * on missed ones, sends read reports and fetches unread counts. Messages from the hub pass through
 * `receive` into the store, while own messages enter the store as pending before the outbox is
 * flushed. The store holds the state that the outbox, the catch-up and the event handlers share.
 */
import { ref } from 'vue'
import { createHubConnection } from '@/common/hub/hubConnection'
import { getOtherUserSocialInfoTwo } from '@/interface/profile'
import { randomId } from '@/utils/randomId'
import { $baseURL } from '@/utils/request'
import { sessionToken } from '@/utils/session'
import { openCatchUp, type NumberedMessage } from './catchUp'
import { openChatStore } from './chatStore'
import { maskSensitiveWords } from './contentFilter'
import { restoreMedia } from './mediaFiles'
import { hasServerId, isReadFrom, timeOf, type ChatMessage, type MessagePayload, type MessageStatus } from './messages'
import { openOutbox } from './outbox'
import { openReadReports } from './readReports'

/**
 * Milliseconds from the first message of a burst; later ones don't extend the wait, so a steady
 * stream still gets its counts.
 */
const COUNT_DELAY = 500
const PROFILE_LIFETIME = 24 * 60 * 60_000

const now = () => new Date().toISOString()

const makeTempId = () => `temp_${Date.now()}_${randomId()}`

/** The hub may omit fields that have a default. */
type HubMessage = Omit<ChatMessage, 'messageType' | 'timestamp'> & Partial<NumberedMessage>

/**
 * A function, so that a message without a time gets the moment it is taken in, not the moment the
 * module was loaded.
 */
const defaults = () => ({ messageType: 'text' as const, timestamp: now() })

interface StatusRecord {
  messageId?: string
  tempMessageId?: string
  delivered?: boolean
  status?: MessageStatus
}

export type ChatSession = ReturnType<typeof openChatSession>

/** One user's chat, from sign-in to sign-out. Responses that arrive after `end` are ignored. */
export function openChatSession(userCode: string) {
  const store = openChatStore(userCode)
  // Partners whose profile request is under way, so that a burst of messages from one partner asks
  // only once.
  const requestedProfiles = new Set<string>()
  /** When the request for a partner's profile last failed. */
  const failedProfiles = new Map<string, number>()
  /** Whether the phone has all conversations. */
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  let unreadTimer: ReturnType<typeof setTimeout> | undefined

  const hub = createHubConnection({
    type: 'chat',
    userCode,
    address: () => `${$baseURL}/chatHub?${new URLSearchParams({ userCode, token: sessionToken() })}`,
    delays: [3000, 6000, 12_000, 24_000, 30_000],
    heartbeat: { every: 30_000, call: ['Heartbeat'] },
    onOpen: () => void syncAllMessages(),
    // Only an unfinished sync turns into `failed`; once the state is `ready`, a lost connection
    // leaves it so.
    onLost: () => {
      if (state.value === 'loading') state.value = 'failed'
    },
  })
  const outbox = openOutbox(store, hub)
  // Both callbacks passed here and below are function declarations, which are hoisted, so they can
  // be used before their place in the code.
  const reads = openReadReports(hub, scheduleUnreadFetch)
  const catchUp = openCatchUp(store, hub, receive)

  /** Resolves to whether the phone is up to date. */
  async function syncAllMessages() {
    // Otherwise a profile that failed would not be asked for again by default until a day had
    // passed.
    failedProfiles.clear()
    outbox.flush()
    state.value = 'loading'
    // A failed catch-up becomes `false` instead of a rejection, so the reads and counts below are
    // still handled.
    const isDone = await catchUp.run().then(
      () => true,
      (error) => {
        console.error('拉取离线消息失败', error)
        return false
      },
    )
    // Must precede the fetch of the counts, because `applyUnreadCounts` repeats no read reports
    // while the state is `loading`.
    state.value = isDone ? 'ready' : 'failed'
    await reads.flush()
    await catchUp.loadReads(await fetchUnreadCounts())
    return isDone
  }

  // Without an open connection the sync is left to `onOpen`; setting `loading` first lets `onLost`
  // turn the state to `failed`.
  function retry() {
    if (hub.isOpen.value) return void syncAllMessages()
    state.value = 'loading'
    hub.reconnect()
  }

  /** Takes a message from the hub, new or known. */
  function receive({ position: _, ...message }: HubMessage) {
    // An own message counts as sent whatever status it carries, because `status` follows the
    // spread. Below it precedes the spread and is only a default.
    if (message.fromUserCode === userCode) return store.confirm({ ...defaults(), ...message, status: 'sent' })
    const known = store.add({ ...defaults(), status: 'received', ...message })
    // `known` is the version from before the merge: if it was read here but the hub's copy isn't,
    // the hub gets the report again.
    if (known?.status === 'read' && message.status !== 'read') reads.repeat(message.fromUserCode, known)
  }

  const lastConfirmed = (partner: string) => store.messagesWith(partner).findLast(hasServerId)

  function applyUnreadCounts(reply: unknown) {
    const counts = (reply ?? {}) as Record<string, number>
    const partners = Object.entries(counts)
    // During a sync the phone may still lack messages that the hub counts, so a higher count
    // doesn't yet mean a lost report.
    for (const [partner, count] of state.value === 'loading' ? [] : partners) {
      const unread = store.unreadFrom(partner).length
      // With 2 unread here and 5 at the hub, the report is repeated for the last message read
      // here. With none unread here, the last confirmed message of either side is used.
      const last = unread ? store.messagesWith(partner).findLast(isReadFrom(partner)) : lastConfirmed(partner)
      if (last && count > unread) reads.repeat(partner, last)
    }
    // A count from before a pending report would bring back the unread mark, so those partners are
    // left to the store's own count.
    store.mergeUnreadCounts(Object.fromEntries(partners.filter(([partner]) => !reads.isPending(partner))))
    void reads.flush()
    return counts
  }

  // A failed call acts as an empty reply, which leaves the unread counts to what the store finds
  // itself.
  const fetchUnreadCounts = async () => applyUnreadCounts(await hub.invoke('GetUnreadCount').catch(() => undefined))

  /** Batches a burst of messages into one unread-count request. */
  function scheduleUnreadFetch() {
    unreadTimer ??= setTimeout(() => {
      // Cleared before the request, so that a message arriving while it runs can schedule the next
      // one.
      unreadTimer = undefined
      void fetchUnreadCounts()
    }, COUNT_DELAY)
  }

  /** After the conversation's last message, also when the phone's clock is slow. */
  function nextTimestamp(partner: string) {
    const last = store.messagesWith(partner).at(-1)
    // If the last message is stamped 10:00:05.000 and the phone says 10:00:03, the result is
    // 10:00:05.001. The `|| 0` covers an empty conversation.
    return new Date(Math.max(Date.now(), (last && timeOf(last) + 1) || 0)).toISOString()
  }

  /** People change their names: asks unless that was done, or has failed, since the given time. */
  async function refreshProfile(partner: string, since = Date.now() - PROFILE_LIFETIME) {
    const known = store.profiles.value[partner]
    // The later of the last success and the last failure; a missing `updateTime` parses to NaN and
    // becomes 0, so an unknown partner is asked for.
    const lastAsked = Math.max(Date.parse(known?.updateTime ?? '') || 0, failedProfiles.get(partner) ?? 0)
    if (lastAsked > since || requestedProfiles.has(partner)) return
    requestedProfiles.add(partner)
    const reply = await getOtherUserSocialInfoTwo(userCode, partner).catch(() => undefined)
    requestedProfiles.delete(partner)
    if (!reply?.data) return void failedProfiles.set(partner, Date.now())
    const { nickName: nickname, icon: avatar, sex, introduce } = reply.data
    // Reads the stored profile again, since it may have been replaced while the request ran.
    const profile = { ...store.profiles.value[partner], nickname, avatar, sex, introduce, updateTime: now() }
    store.profiles.value = { ...store.profiles.value, [partner]: profile }
  }

  void restoreMedia(userCode, store)

  hub.on('ReceiveMessage', (message: HubMessage) => {
    const { fromUserCode, toUserCode } = message
    // Own messages come through `MessageEcho` instead, and without both users a message can't be
    // assigned to a partner.
    if (!fromUserCode || !toUserCode || fromUserCode === userCode) return
    receive(message)
    // Gets the message with its `position`, which `receive` drops before storing.
    catchUp.noteArrival(message)
    void refreshProfile(fromUserCode)
    scheduleUnreadFetch()
  })
  /** The server's copy of an own message, perhaps sent from another phone. */
  hub.on('MessageEcho', ({ message, tempMessageId }: { message?: HubMessage; tempMessageId?: string }) => {
    if (message?.fromUserCode !== userCode || !message.toUserCode) return
    // The temporary id lets the store match the echo to the pending message; one inside the
    // message itself takes precedence.
    receive({ tempMessageId, ...message })
    catchUp.noteArrival(message)
  })
  // An explicit status wins; otherwise a missing or true `delivered` means `delivered`, and false
  // means `sent`.
  hub.on('MessageSent', ({ status, delivered = true, ...ids }: StatusRecord) =>
    store.setStatus(ids, status ?? (delivered ? 'delivered' : 'sent')),
  )
  hub.on('messageError', (ids: StatusRecord) => store.setStatus(ids, 'failed'))
  hub.on('MessageRead', (partner: string) => store.markAsRead(partner))
  hub.on('UnreadCounts', applyUnreadCounts)
  hub.on('OfflineMessagesReceived', scheduleUnreadFetch)

  return {
    userCode,
    isConnected: hub.isOpen,
    conversations: store.conversations,
    unreadCounts: store.unreadCounts,
    profiles: store.profiles,
    messagesWith: store.messagesWith,
    clearUserMessages: store.clear,
    refreshProfile,
    syncAllMessages,
    state,
    retry,
    loadOlder: catchUp.loadOlder,
    isLoadingOlder: (partner: string) => catchUp.loadingOlder.has(partner),

    /** Returns the pending message; its status is updated in `conversations`. A local file waits for `resend`. */
    send(toUserCode: string, payload: MessagePayload) {
      if (!toUserCode) throw new Error('接收者用户ID为空')
      // Also serves as `messageId` until `setStatus` puts the hub's id in its place.
      const tempMessageId = makeTempId()
      const { content, messageType } = payload
      const message: ChatMessage = {
        ...payload,
        content: messageType === 'text' ? maskSensitiveWords(content) : content,
        messageId: tempMessageId,
        tempMessageId,
        fromUserCode: userCode,
        toUserCode,
        timestamp: nextTimestamp(toUserCode),
        status: 'pending',
      }
      // Has to come before the flush, which is given no message and relies on the store.
      store.add(message)
      outbox.flush()
      return message
    },

    /** Queues an own message again. It keeps its temporary id, so the hub never stores it twice. */
    resend(message: ChatMessage, changes: Partial<MessagePayload> = {}) {
      // The stored message is looked up by the ids of `message`, not by the changes, so clearing
      // `messageId` here doesn't lose it.
      store.update(message, {
        ...changes,
        tempMessageId: message.tempMessageId ?? makeTempId(),
        timestamp: nextTimestamp(message.toUserCode),
        status: 'pending',
        messageId: undefined,
        serverMessageId: undefined,
      })
      outbox.flush()
    },

    discard: store.discard,
    markAsFailed: (message: ChatMessage) => store.update(message, { status: 'failed' }),

    markAsRead(partner: string) {
      // Goes on when a report is still pending even if nothing is unread, so that the report is
      // renewed with the latest confirmed message.
      if (!store.markAsRead(partner) && !reads.isPending(partner)) return
      // An older hub stops delivering what is reported, so it must be on the phone first.
      store.save()
      const last = lastConfirmed(partner)
      if (last) reads.add(partner, last)
    },

    // The store closes first, so nothing that still arrives is written; clearing the timer stops a
    // scheduled count request.
    end() {
      store.close()
      hub.close()
      clearTimeout(unreadTimer)
    },
  }
}
