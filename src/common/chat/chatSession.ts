import { keepHubOpen } from '@/common/hub/hubLink'
import { getOtherUserSocialInfoTwo } from '@/interface/profile'
import { $baseURL } from '@/utils/request'
import { sessionToken } from '@/utils/session'
import { openChatStore } from './chatStore'
import { maskSensitiveWords } from './contentFilter'
import type { ChatMessage, MessagePayload, MessageStatus } from './messages'
import { openOutbox } from './outbox'

const DAY = 24 * 60 * 60_000
const COUNT_DELAY = 500

const now = () => new Date().toISOString()

const makeTempId = () => `temp_${Date.now()}_${Math.random().toString(36).slice(2, 10)}`

/** As it comes from the hub, which may leave out what goes without saying. */
type HubMessage = Omit<ChatMessage, 'messageType' | 'timestamp'> & Partial<ChatMessage>

interface StatusRecord {
  messageId?: string
  tempMessageId?: string
  delivered?: boolean
  status?: MessageStatus
}

export type ChatSession = ReturnType<typeof openChatSession>

/** One user's chats from sign-in to sign-out. Whatever comes late after `end` changes nothing. */
export function openChatSession(userCode: string) {
  const store = openChatStore(userCode)
  const unreportedReads = new Set<string>()
  /**
   * Whose messages the hub sends again though they were read here, so that its count is wrong. It isn't told until the
   * user looks again: a report also covers messages that are still on their way, and those would be lost with the line.
   */
  const miscounted = new Set<string>()
  const profilesAsked = new Set<string>()
  let counting: ReturnType<typeof setTimeout> | undefined

  const hub = keepHubOpen({
    address: () => `${$baseURL}/chatHub?${new URLSearchParams({ userCode, token: sessionToken() })}`,
    delays: [3000, 6000, 12_000, 24_000, 30_000],
    heartbeat: { every: 30_000, call: ['Heartbeat'] },
    onOpen: () => void catchUp(),
  })
  const outbox = openOutbox(store, hub)

  async function catchUp() {
    profilesAsked.clear()
    outbox.flush()
    await hub.invoke('PullOfflineMessages').catch((error) => console.error('拉取离线消息失败', error))
    await reportReads()
    await countUnread()
  }

  const takeCounts = (counts: unknown) =>
    store.mergeUnreadCounts(
      Object.fromEntries(
        Object.entries((counts ?? {}) as Record<string, number>).filter(([partner]) => !miscounted.has(partner)),
      ),
    )

  const countUnread = async () => takeCounts(await hub.invoke('GetUnreadCount').catch(() => undefined))

  /** One question for a burst of messages. */
  function countSoon() {
    counting ??= setTimeout(() => {
      counting = undefined
      void countUnread()
    }, COUNT_DELAY)
  }

  async function reportReads() {
    for (const partner of [...unreportedReads]) {
      unreportedReads.delete(partner)
      try {
        await hub.invoke('MarkAsRead', partner)
        miscounted.delete(partner)
        countSoon()
      } catch {
        unreportedReads.add(partner)
      }
    }
  }

  /** What can't be had is asked for again on the next connection. */
  async function refreshProfile(partner: string) {
    const known = store.profiles.value[partner]
    const isFresh = known && !(Date.now() - Date.parse(known.updateTime ?? '') > DAY)
    if (isFresh || profilesAsked.has(partner)) return
    profilesAsked.add(partner)
    const reply = await getOtherUserSocialInfoTwo(userCode, partner).catch(() => undefined)
    if (!reply?.data) return
    profilesAsked.delete(partner)
    const { nickName: nickname, icon: avatar, sex, introduce } = reply.data
    const profile = { ...known, nickname, avatar, sex, introduce, updateTime: now() }
    store.profiles.value = { ...store.profiles.value, [partner]: profile }
  }

  hub.on('ReceiveMessage', (message: HubMessage) => {
    const { fromUserCode, toUserCode } = message
    if (!fromUserCode || !toUserCode || fromUserCode === userCode) return
    const known = store.add({ messageType: 'text', timestamp: now(), ...message, status: 'received' })
    if (known?.status === 'read') miscounted.add(fromUserCode)
    void refreshProfile(fromUserCode)
    countSoon()
  })
  /** The server's copy of an own message, perhaps sent from another phone. */
  hub.on('MessageEcho', ({ message, tempMessageId }: { message?: HubMessage; tempMessageId?: string }) => {
    if (message?.fromUserCode !== userCode || !message.toUserCode) return
    store.add({ messageType: 'text', timestamp: now(), tempMessageId, ...message, status: 'sent' })
  })
  hub.on('MessageSent', ({ status, delivered = true, ...ids }: StatusRecord) =>
    store.setStatus(ids, status ?? (delivered ? 'delivered' : 'sent')),
  )
  hub.on('messageError', (ids: StatusRecord) => store.setStatus(ids, 'failed'))
  hub.on('MessageRead', (partner: string) => store.markAsRead(partner))
  hub.on('UnreadCounts', takeCounts)
  hub.on('OfflineMessagesReceived', countSoon)

  return {
    userCode,
    isConnected: hub.isOpen,
    conversations: store.conversations,
    unreadCounts: store.unreadCounts,
    profiles: store.profiles,
    refreshProfile,

    /** Yields the message as it stands in the conversation; its status follows there. */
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
        timestamp: now(),
        status: 'pending',
      }
      store.add(message)
      outbox.flush()
      return message
    },

    markAsRead(partner: string) {
      if (!store.markAsRead(partner) && !miscounted.has(partner)) return
      unreportedReads.add(partner)
      void reportReads()
    },

    end() {
      store.close()
      hub.close()
      clearTimeout(counting)
    },
  }
}
