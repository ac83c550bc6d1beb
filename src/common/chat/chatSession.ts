import { computed, ref } from 'vue'
import { createHubConnection } from '@/common/hub/hubConnection'
import { getOtherUserSocialInfoTwo } from '@/interface/profile'
import { randomId } from '@/utils/randomId'
import { $baseURL } from '@/utils/request'
import { sessionToken } from '@/utils/session'
import { openChatStore } from './chatStore'
import { maskSensitiveWords } from './contentFilter'
import { timeOf, type ChatMessage, type MessagePayload, type MessageStatus } from './messages'
import { openOutbox } from './outbox'
import { openReadReports } from './readReports'

const COUNT_DELAY = 500

const now = () => new Date().toISOString()

const makeTempId = () => `temp_${Date.now()}_${randomId()}`

/** The hub may omit fields that have a default. */
type HubMessage = Omit<ChatMessage, 'messageType' | 'timestamp'> & Partial<ChatMessage>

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
  const openedAt = Date.now()
  const requestedProfiles = new Set<string>()
  const history = ref<'unwanted' | 'wanted' | 'loading' | 'loaded'>('unwanted')
  let unreadTimer: ReturnType<typeof setTimeout> | undefined

  const hub = createHubConnection({
    type: 'chat',
    userCode,
    address: () => `${$baseURL}/chatHub?${new URLSearchParams({ userCode, token: sessionToken() })}`,
    delays: [3000, 6000, 12_000, 24_000, 30_000],
    heartbeat: { every: 30_000, call: ['Heartbeat'] },
    onOpen: () => void syncAllMessages(),
  })
  const outbox = openOutbox(store, hub)
  const reads = openReadReports(hub, scheduleUnreadFetch)

  /** Resolves to whether the hub has answered. */
  async function syncAllMessages() {
    requestedProfiles.clear()
    outbox.flush()
    // Meanwhile the user may have written or read on another phone.
    if (history.value === 'loaded') history.value = 'wanted'
    void fetchHistory()
    const hasPulled = await hub.invoke('PullOfflineMessages').then(
      () => true,
      (error) => console.error('拉取离线消息失败', error),
    )
    await reads.flush()
    await fetchUnreadCounts()
    return hasPulled === true
  }

  const applyUnreadCounts = (counts: unknown) =>
    store.mergeUnreadCounts(
      Object.fromEntries(
        Object.entries((counts ?? {}) as Record<string, number>).filter(([partner]) => !reads.isPending(partner)),
      ),
    )

  const fetchUnreadCounts = async () => applyUnreadCounts(await hub.invoke('GetUnreadCount').catch(() => undefined))

  /** Batches a burst of messages into one unread-count request. */
  function scheduleUnreadFetch() {
    unreadTimer ??= setTimeout(() => {
      unreadTimer = undefined
      void reads.flush()
      void fetchUnreadCounts()
    }, COUNT_DELAY)
  }

  /** Fills in what this phone missed: after a sign-in it has no history at all. */
  async function fetchHistory() {
    if (history.value !== 'wanted' || !hub.isOpen.value) return
    history.value = 'loading'
    try {
      for (const message of (await hub.invoke('GetRecentMessages')) as ChatMessage[]) {
        store.add({ ...message, status: message.fromUserCode === userCode ? 'sent' : 'read' })
      }
      history.value = 'loaded'
      scheduleUnreadFetch()
    } catch {
      history.value = 'wanted'
    }
  }

  /** After the conversation's last message, also when the phone's clock is slow. */
  function nextTimestamp(partner: string) {
    const last = store.messagesWith(partner).at(-1)
    return new Date(Math.max(Date.now(), (last && timeOf(last) + 1) || 0)).toISOString()
  }

  /** People change their names: asks unless that was done since the given time. A failure is retried after a reconnect. */
  async function refreshProfile(partner: string, since = openedAt) {
    const known = store.profiles.value[partner]
    const isFresh = Date.parse(known?.updateTime ?? '') >= since
    if (isFresh || requestedProfiles.has(partner)) return
    requestedProfiles.add(partner)
    const reply = await getOtherUserSocialInfoTwo(userCode, partner).catch(() => undefined)
    if (!reply?.data) return
    requestedProfiles.delete(partner)
    const { nickName: nickname, icon: avatar, sex, introduce } = reply.data
    const profile = { ...known, nickname, avatar, sex, introduce, updateTime: now() }
    store.profiles.value = { ...store.profiles.value, [partner]: profile }
  }

  hub.on('ReceiveMessage', (message: HubMessage) => {
    const { fromUserCode, toUserCode } = message
    if (!fromUserCode || !toUserCode || fromUserCode === userCode) return
    const known = store.add({ messageType: 'text', timestamp: now(), ...message, status: 'received' })
    if (known?.status === 'read') reads.addRepeated(message)
    void refreshProfile(fromUserCode)
    scheduleUnreadFetch()
  })
  /** The server's copy of an own message, perhaps sent from another phone. */
  hub.on('MessageEcho', ({ message, tempMessageId }: { message?: HubMessage; tempMessageId?: string }) => {
    if (message?.fromUserCode !== userCode || !message.toUserCode) return
    store.confirm({ messageType: 'text', timestamp: now(), tempMessageId, ...message, status: 'sent' })
  })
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
    isLoadingHistory: computed(() => history.value === 'loading'),

    /** Once per session, when a screen first shows chats. */
    loadHistory() {
      if (history.value === 'unwanted') history.value = 'wanted'
      void fetchHistory()
    },

    /** Returns the pending message; its status is updated in `conversations`. A local file waits for `resend`. */
    send(toUserCode: string, payload: MessagePayload) {
      if (!toUserCode) throw new Error('接收者用户ID为空')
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
      store.add(message)
      outbox.flush()
      return message
    },

    /** Queues an own message again. It keeps its temporary id, so the hub never stores it twice. */
    resend(message: ChatMessage, changes: Partial<MessagePayload> = {}) {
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

    markAsFailed: (message: ChatMessage) => store.update(message, { status: 'failed' }),

    markAsRead(partner: string) {
      const unread = store.unreadFrom(partner)
      if (!store.markAsRead(partner) && !reads.isPending(partner)) return
      // The hub stops delivering what is reported, so it must be on the phone first.
      store.save()
      reads.add(partner, unread)
    },

    end() {
      store.close()
      hub.close()
      clearTimeout(unreadTimer)
    },
  }
}
