import { currentUser, forgetUser, hasSession } from '@/utils/session'
import { openChatSession } from './chatSession'
import { chatSession } from './currentChat'

export function endChat() {
  chatSession.value?.end()
  chatSession.value = undefined
}

/** Another window has signed out and emptied the storage; this one may have written to it since. */
export function discardChat() {
  const userCode = chatSession.value?.userCode
  endChat()
  if (userCode) forgetUser(userCode)
}

export function startChat(userCode: string) {
  if (chatSession.value?.userCode === userCode) return
  endChat()
  chatSession.value = openChatSession(userCode)
}

/** The signed-in user's chat. Starts it if the server hasn't confirmed the session yet, so that it works offline. */
export function ensureChat() {
  const userCode = currentUser()?.userCode
  if (userCode && hasSession()) startChat(userCode)
  return chatSession.value
}
