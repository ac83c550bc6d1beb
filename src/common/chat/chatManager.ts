import { openChatSession } from './chatSession'
import { chatSession } from './currentChat'

export function endChat() {
  chatSession.value?.end()
  chatSession.value = undefined
}

export function startChat(userCode: string) {
  endChat()
  chatSession.value = openChatSession(userCode)
}
