import { ensureChat } from '@/common/chat/chatManager'
import { chatSession } from '@/common/chat/currentChat'
import { onPageShow } from '@/shell/page'

/** The signed-in user's chat session for a page; empty for a guest. */
export function useChat() {
  onPageShow(ensureChat)
  ensureChat()
  return chatSession
}
