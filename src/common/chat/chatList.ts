/*
 * Turns the conversations of a chat session into rows for the chat list and formats their times. A
 * row is made from the last message, so an empty conversation has none.
 */
import { dayjs } from '@/utils/timeUtils'
import type { ChatSession } from './chatSession'
import { previewOf } from './messageContent'

export type ChatListItem = ReturnType<typeof getChatList>[number]

/** One row for each conversation, newest first. */
export const getChatList = ({ conversations, unreadCounts, profiles }: ChatSession) =>
  Object.entries(conversations.value)
    .flatMap(([userCode, messages]) =>
      messages.slice(-1).map((last) => ({
        userCode,
        nickname: profiles.value[userCode]?.nickname || `用户${userCode}`,
        lastMessage: previewOf(last),
        lastMessageTime: last.timestamp ?? new Date().toISOString(),
        hasFailed: last.status === 'failed',
        unreadCount: unreadCounts.value[userCode] ?? 0,
      })),
    )
    .sort((one, other) => Date.parse(other.lastMessageTime) - Date.parse(one.lastMessageTime))

/**
 * The days are divided at midnight, not by 24 hours: at 00:10 a message of 23:50 is from
 * yesterday. An invalid time gives an empty text.
 */
export function formatChatTime(timestamp: string) {
  const time = dayjs(timestamp)
  const today = dayjs().startOf('day')
  if (!time.isValid()) return ''
  if (!time.isBefore(today)) return time.format('[今天] HH:mm')
  return time.format(time.isBefore(today.subtract(1, 'day')) ? 'MM月DD日 HH:mm' : '[昨天] HH:mm')
}
