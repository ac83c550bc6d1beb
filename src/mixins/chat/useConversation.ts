/*
 * Presents the conversation with one partner from the shared chat session and sends what the user
 * writes, picks or repeats. The computed values fall back to empty ones while there is no session.
 * A rising unread count, a page show and the end of the scope all lead to `markAsRead`, which they
 * coordinate through one pending timer.
 */
import { computed, onScopeDispose, shallowReactive, watch } from 'vue'
import { chooseAndSendMedia, resendMedia, type MediaType } from '@/common/chat/mediaMessages'
import { keyOfMessage, needsUpload, type ChatMessage } from '@/common/chat/messages'
import { cardPayload, requireChat, sendCardMessage, sendTextMessage } from '@/common/chat/sending'
import { usePermission } from '@/mixins/permissionMixin'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { onPageShow, usePage } from '@/shell/page'
import type { MutualFollower } from '@contract/follows'
import { useChat } from './useChat'

const READ_DELAY = 500

const permissionScenarios = { image: 'IMAGE_SELECTION', video: 'VIDEO_SELECTION' } as const

/** Returns whether the message was queued. */
function orToast(failure: string, send: () => unknown) {
  // `send` is not awaited: only an error thrown synchronously leads to the toast and to false.
  try {
    send()
    return true
  } catch (error) {
    console.error(failure, error)
    showToast(failure)
    return false
  }
}

/** The chat with one partner, as a view of the chat store. What arrives while the page shows is marked read. */
export function useConversation(partner: string) {
  const chat = useChat()
  const { isShown } = usePage()
  const { after } = useTimers()
  const { checkPermissionsWithExplain } = usePermission()
  /** They stand still while the page is covered, so that it finds its place again. */
  const messages = computed<ChatMessage[]>((former) =>
    former && !isShown.value ? former : (chat.value?.messagesWith(partner) ?? []),
  )
  /** By message key. The store has the text with its sensitive words masked; this page shows it as typed. */
  const typedTexts = shallowReactive(new Map<string, string>())

  // Set only while a delayed marking is pending, which the handler at the end of the scope uses as
  // its test.
  let cancelMarking: (() => void) | undefined
  function markAsRead() {
    cancelMarking?.()
    cancelMarking = undefined
    chat.value?.markAsRead(partner)
  }
  watch(
    () => chat.value?.unreadCounts.value[partner],
    (count) => {
      // A covered page marks nothing; the messages wait for the next page show.
      if (!count || !isShown.value) return
      // Each change restarts the delay: with counts arriving at 0 and 300 ms, a single marking
      // runs at 800 ms.
      cancelMarking?.()
      cancelMarking = after(READ_DELAY, markAsRead)
    },
  )
  // Leaving within the delay marks at once, so messages that were already on screen do not stay
  // unread.
  onScopeDispose(() => cancelMarking && markAsRead())
  onPageShow(() => {
    markAsRead()
    if (partner) void chat.value?.refreshProfile(partner, Date.now())
  })

  return {
    messages,
    typedTexts,
    isLoadingOlder: computed(() => chat.value?.isLoadingOlder(partner) ?? false),
    userCode: computed(() => chat.value?.userCode ?? ''),
    partnerName: computed(() => chat.value?.profiles.value[partner]?.nickname || partner),

    loadOlder: () =>
      chat.value?.loadOlder(partner).catch((error) => {
        console.error('加载历史消息失败:', error)
        showToast('加载消息失败')
      }),

    // The message must be sent first, because its key files the typed text; if sending throws,
    // nothing is stored.
    sendText: (text: string) =>
      orToast('发送消息失败', () => typedTexts.set(keyOfMessage(sendTextMessage(partner, text)), text)),

    sendCard: ({ followerUserCode: userCode, nickName: nickname, userIcon: avatar }: MutualFollower) =>
      orToast('发送名片失败，请重试', () =>
        sendCardMessage(partner, { userCode, nickname, avatar, introduce: '推荐信息内容自定义' }),
      ),

    async sendMedia(type: MediaType) {
      // Checked before the permission request, so the user is not asked for access that could not
      // be used.
      if (!partner || !chat.value) return showToast('发送消息失败')
      if (await checkPermissionsWithExplain(permissionScenarios[type])) await chooseAndSendMedia(partner, type)
    },

    resend: (message: ChatMessage) =>
      orToast('发送消息失败', () => {
        // Media that still needs uploading takes its own route and ends here. Other messages go
        // back through the session, a card with its payload rebuilt from `mediaMeta`.
        if (needsUpload(message)) return void resendMedia(message)
        requireChat().resend(message, message.messageType === 'card' ? cardPayload(message.mediaMeta) : {})
      }),
  }
}
